using Emberhold.Game.Core.Data;

namespace Emberhold.Game.Model.Rules.Amounts;

sealed class AmountTypes : TypeTable<IAmount>
{
    public AmountTypes()
    {
        Add<SingleAmount>("single");
        Add<SumAmount>("sum");
        Add<SubAmount>("sub");
        Add<MultAmount>("mult");
        Add<DivAmount>("div");
        Add<MinAmount>("min");
        Add<MaxAmount>("max");
        Add<NegativeAmount>("negative");
        Add<ExponentiationAmount>("exp");
        Add<LogarithmAmount>("log");
        Add<AroundUpAmount>("around_up");
        Add<CalculatorAmount>("calculator");
        Add<PlacesAmount>("places");
        Add<RangeAmount>("range");
        Add<FloatRangeAmount>("float_range");
        Add<RandomWeightAmount>("random_weight");
        Add<ProbabilityStep>("probability_step");
        Add<ConditionAmount>("condition");
        Add<CriticalAmount>("critical");
        Add<ExternalAmount>("external");
        Add<ArgumentAmount>("argument");
        Add<EntityAmount>("entity");
        Add<CharacterEntityAmount>("character_entity");
        Add<PlayerCharacterAmount>("player_character");
        Add<TsNowAmount>("ts_now");
        Add<WorkbenchSkipPriceAmount>("workbench_skip_price");
    }
}

sealed class AmountObserverTypes : TypeTable<IAmountObserver>
{
    public AmountObserverTypes()
    {
        Add<EmptyAmountObserver>("simple", "single", "ts_now", "rc_float");
        Add<CompositeAmountObserver>("sum", "mult", "negative", "external");
    }
}

sealed class CalculatorTypes : TypeTable<ICalculator>
{
    public CalculatorTypes()
    {
        Add<TableCalculator>("table");
        Add<FloatTableCalculator>("float_table");
    }
}

sealed class ComprasionTypes : TypeTable<Comprasion>
{
    public ComprasionTypes() => Add<Comprasion>("lesser", "equal", "greater", "greater_or_equal");
}
