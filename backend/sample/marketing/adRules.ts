/*
 * Builds the sample rows for advertising rules, for the runs of those rules and for one budget
 * change that waits for an answer. Rules and simulated runs are kept as short lists, and `rows`
 * adds what they share and turns day counts into dates through `start`. Rows point at each other
 * by id, which works because `sampleId` has to give the same id for the same text. The campaigns
 * themselves are made in ads.ts.
 */
import { halden, sample, sampleId } from '~/backend/server/samples/sample'

const priya = sampleId('Priya Raman')
const own = { workspace_id: halden, created_by: priya }
/**
 * The text must match the one in ads.ts letter for letter, or the runs would point at a campaign
 * that has no row.
 */
const campaignId = (name: string) => sampleId(`Ad campaign ${name}`)

/** The last one is tried out first. */
const rules = [
  {
    name: 'Pause what brings nothing',
    trigger_type: 'spend_above',
    trigger_conditions: [
      { id: sampleId('Condition spend'), trigger_type: 'spend_above', threshold: 50, comparison: 'above' },
      { id: sampleId('Condition conversions'), trigger_type: 'conversions_below', threshold: 1, comparison: 'below' },
    ],
    action_type: 'pause',
  },
  {
    name: 'Give more to good pictures',
    platform: 'meta',
    trigger_type: 'cpa_below',
    trigger_threshold: 6,
    action_type: 'increase_budget',
    action_value: 10,
    cooldown_hours: 72,
    requires_confirmation: true,
  },
  {
    name: 'Spend less where few click',
    trigger_type: 'ctr_below',
    trigger_threshold: 2,
    action_type: 'decrease_budget',
    action_value: 20,
    is_simulation: true,
  },
]
/**
 * Runs find their rule by its title, so a rule that gets a new name needs the same change in the
 * runs below.
 */
const ruleId = (name: string) => sampleId(`Ad rule ${name}`)

/** A change that a rule asks about first. */
const asked = sampleId('Ad rule run that waits')

/**
 * The click rate of each entry has to stay below the rule's threshold of 2: 38 of 2486 gives 1.53,
 * 268 of 14213 gives 1.89, 41 of 2475 gives 1.66. Conversions must not be zero, since the cost of
 * one is worked out by dividing by them.
 */
const simulated = [
  {
    campaign: 'Tableware for hotels',
    day: -1,
    spend: 118.4,
    clicks: 38,
    impressions: 2486,
    conversions: 2,
    budget: 18,
  },
  { campaign: 'Visit the studio', day: -1, spend: 91.7, clicks: 268, impressions: 14213, conversions: 16, budget: 15 },
  {
    campaign: 'Tableware for hotels',
    day: -2,
    spend: 117.9,
    clicks: 41,
    impressions: 2475,
    conversions: 2,
    budget: 18,
  },
]

export default sample({
  // The null for `trigger_conditions` stands before `...rule`, so that the first rule keeps its
  // own list. The waiting run fits its rule: 152.6 / 29 is 5.26, below 6, and 25 plus 10 percent
  // is 27.5. The pending action repeats both amounts and holds the run's id, so change them
  // together. Simulated runs take off 20 percent, as 18 * 0.8 = 14.4, and get their id from the
  // index, because one campaign occurs twice.
  rows: (start) => ({
    hub_ad_automation_rules: rules.map((rule, at) => ({
      ...own,
      trigger_conditions: null,
      ...rule,
      id: ruleId(rule.name),
      enabled_by: priya,
      created_at: start.at(-12 + at, '14:00'),
    })),
    hub_ad_rule_runs: [
      {
        ...own,
        id: asked,
        rule_id: ruleId('Give more to good pictures'),
        campaign_id: campaignId('Autumn glazes, pictures'),
        campaign_name: 'Autumn glazes, pictures',
        is_simulation: false,
        action_type: 'increase_budget',
        figures: {
          days: 7,
          currency: 'EUR',
          spend: 152.6,
          clicks: 485,
          impressions: 21_364,
          conversions: 29,
          cpa: 5.26,
          ctr: 2.27,
        },
        old_amount: 25,
        new_amount: 27.5,
        outcome: 'waiting',
        created_at: start.at(0, '06:10'),
      },
      ...simulated.map(({ campaign, day, spend, clicks, impressions, conversions, budget }, at) => ({
        ...own,
        id: sampleId(`Ad rule run ${at}`),
        rule_id: ruleId('Spend less where few click'),
        campaign_id: campaignId(campaign),
        campaign_name: campaign,
        is_simulation: true,
        action_type: 'decrease_budget',
        figures: {
          days: 7,
          currency: 'EUR',
          spend,
          clicks,
          impressions,
          conversions,
          cpa: Math.round((100 * spend) / conversions) / 100,
          ctr: Math.round((10_000 * clicks) / impressions) / 100,
        },
        old_amount: budget,
        new_amount: budget * 0.8,
        outcome: 'simulated',
        created_at: start.at(day, '06:10'),
      })),
    ],
    hub_ad_pending_actions: [
      {
        ...own,
        id: sampleId('More for good pictures'),
        campaign_id: campaignId('Autumn glazes, pictures'),
        run_id: asked,
        old_amount: 25,
        new_amount: 27.5,
        created_at: start.at(0, '06:10'),
      },
    ],
  }),
})
