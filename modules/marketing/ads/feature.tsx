/*
 * Describes the ads area to the rest of the app as one object handed to `feature`: where its
 * screens are, how people get to them, which services it connects to and how its entries in the
 * log are worded. Screens and the widget are given as functions that import their module when
 * called, so their code is not loaded along with this description. Apart from those and the link
 * to a record, everything is plain data.
 */
import { BadgePercent } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

/**
 * All four connections below share this text, so its wording has to hold for every one of the
 * platforms.
 */
const access = text(
  'nav:adsAccess',
  'Reads campaigns with their results. Changes what you change in Ads, and nothing else.',
)

/**
 * Several parts have to agree with each other. The menu entry and the quick action both lead to
 * the first route, the latter with `?new` in the address, and the action also names a permission
 * level, which the menu entry does not. Under `live`, a list can hang on several tables, as
 * 'ad-rules' does on the rules and on their runs. The conversions asked of Google have no entry
 * there, as they come from no table; their form invalidates them itself.
 */
export default feature({
  routes: [
    { path: '/marketing/ads', screen: () => import('./AdsScreen').then((file) => file.AdsScreen) },
    {
      path: '/marketing/ads/recommendations',
      // The module exports its screen by name, so `then` picks it out. Whoever renames the export
      // has to change it here too.
      screen: () => import('./recommendations/RecommendationsScreen').then((file) => file.RecommendationsScreen),
    },
    {
      path: '/marketing/ads/programs',
      screen: () => import('./programs/ProgramsScreen').then((file) => file.ProgramsScreen),
    },
    {
      path: '/marketing/ads/programs/:id',
      // One program, whose id stands in the address, while the path without an id shows the screen
      // for the programs together.
      screen: () => import('./programs/ProgramScreen').then((file) => file.ProgramScreen),
    },
    { path: '/marketing/ads/rules', screen: () => import('./rules/RulesScreen').then((file) => file.RulesScreen) },
    {
      path: '/marketing/ads/accounts',
      // A path of its own beside the settings, not below them.
      screen: () => import('./accounts/AdAccountsScreen').then((file) => file.AdAccountsScreen),
    },
    {
      path: '/marketing/ads/settings',
      screen: () => import('./settings/AdSettingsScreen').then((file) => file.AdSettingsScreen),
    },
    {
      path: '/marketing/ads/activity',
      // The screen lies in the folder of the settings, but its address does not: folders and paths
      // need not match, so moving one leaves the other as it is.
      screen: () => import('./settings/AdActivityScreen').then((file) => file.AdActivityScreen),
    },
    {
      path: '/marketing/ads/campaigns/:id',
      // The `href` of the record 'ad' further down builds this same path, so the two have to
      // change together.
      screen: () => import('./campaign/AdCampaignScreen').then((file) => file.AdCampaignScreen),
    },
  ],
  navigation: [
    {
      section: 'customers',
      group: text('nav:grow', 'Grow'),
      order: 320,
      href: '/marketing/ads',
      icon: BadgePercent,
      label: text('nav:ads', 'Ads'),
      keywords: text('places:ads', 'advertising google meta linkedin budget'),
      appId: 'ads',
      permission: 'marketing',
    },
  ],
  actions: [
    {
      label: text('nav:newAdCampaign', 'New Ad Campaign'),
      icon: BadgePercent,
      href: '/marketing/ads?new',
      appId: 'ads',
      permission: 'marketing',
      permissionLevel: 'contribute',
    },
  ],
  connections: [
    { service: 'google-ads', serves: text('nav:googleAdsServes', 'Campaigns at Google in Ads'), access },
    { service: 'meta-ads', serves: text('nav:metaAdsServes', 'Campaigns at Facebook and Instagram in Ads'), access },
    { service: 'linkedin-ads', serves: text('nav:linkedinAdsServes', 'Campaigns at LinkedIn in Ads'), access },
    { service: 'tiktok-ads', serves: text('nav:tiktokAdsServes', 'Campaigns at TikTok in Ads'), access },
  ],
  records: [
    {
      kind: 'ad',
      label: text('nav:ad', 'Ad campaign'),
      icon: BadgePercent,
      // The id 'abc' gives /marketing/ads/campaigns/abc, which the campaign route above matches
      // with 'abc' as its `:id`.
      href: (id) => `/marketing/ads/campaigns/${id}`,
    },
  ],
  parts: [
    {
      place: 'customers overview',
      order: 55,
      appId: 'ads',
      permission: 'marketing',
      // Imported on call like the screens, and bound to the same `appId` and permission as the
      // menu entry.
      part: () => import('./AdCampaignsWidget').then((file) => file.AdCampaignsWidget),
      card: {
        kind: 'ad-campaigns',
        title: text('ads:widget.title', 'Ad campaigns'),
        sizes: ['medium', 'small', 'large'],
      },
    },
  ],
  log: {
    ad_campaign_started: text('ads:log.started', 'Ad campaign started'),
    ad_campaign_paused: text('ads:log.paused', 'Ad campaign paused'),
    ad_campaign_deleted: text('ads:log.deleted', 'Ad campaign deleted'),
    ad_dates_changed: text('ads:log.dates', 'Dates of an ad campaign changed'),
    ad_countries_changed: text('ads:log.countries', 'Countries of an ad campaign changed'),
    ad_words_changed: text('ads:log.words', 'Ad changed'),
    ad_creative_added: text('ads:log.adAdded', 'Ad added to a campaign'),
    ad_creative_removed: text('ads:log.adRemoved', 'Ad removed from a campaign'),
    ad_budget_changed: text('ads:log.budget', 'Budget of an ad campaign changed'),
    ad_platform_disconnected: text('ads:log.disconnected', 'Ad account disconnected'),
  },
  live: [
    { table: 'hub_ad_campaigns', lists: ['ad-campaigns', 'ad-totals', 'ad-safety', 'ad-program-mappings'] },
    {
      table: 'hub_ad_campaign_programs',
      lists: ['ad-campaign-programs', 'ad-program-spec-current'],
    },
    { table: 'hub_ad_program_specs', lists: ['ad-program-spec-current', 'ad-campaign-programs'] },
    {
      table: 'hub_ad_program_platforms',
      lists: ['ad-program-platforms', 'ad-program-platforms-all', 'ad-campaign-programs', 'ad-program-mappings'],
    },
    { table: 'hub_ad_program_events', lists: ['ad-program-events'] },
    { table: 'hub_ad_platform_accounts', lists: ['ad-platform-accounts'] },
    { table: 'hub_ad_negative_keywords', lists: ['negative-keywords'] },
    { table: 'hub_ad_target_sets', lists: ['ad-target-sets'] },
    { table: 'hub_ad_recommendations', lists: ['ad-recommendations'] },
    { table: 'hub_ad_automation_rules', lists: ['ad-rules'] },
    { table: 'hub_ad_rule_runs', lists: ['ad-rules'] },
    { table: 'hub_ad_pending_actions', lists: ['campaign-actions'] },
    { table: 'hub_ad_safety_settings', lists: ['ad-safety'] },
    { table: 'hub_ad_audit_logs', lists: ['ad-audit-logs', 'ad-safety'] },
  ],
})
