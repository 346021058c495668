/** One finding of a check. Pages show the sentence in the reader's language, by its English words. */
export type SpecIssue = {
  code: string
  /** Where it is wrong: "budget.startDate". */
  field: string
  message: string
  suggestion?: string
  platformNote?: string
}

export type SpecValidationResult = { valid: boolean; errors: SpecIssue[]; warnings: SpecIssue[] }

type Text = Omit<SpecIssue, 'code'>

const texts = {
  INVALID_WEBSITE_URL: {
    field: 'brand.websiteUrl',
    message: 'Website URL must be a valid URL',
    suggestion: 'Include https:// prefix',
  },
  MISSING_WEBSITE_URL: {
    field: 'brand.websiteUrl',
    message: 'Website URL is recommended for landing page and ad copy',
  },
  MISSING_PRODUCT_NAME: {
    field: 'brand.productName',
    message: 'Product name is recommended (minimum 2 characters)',
    suggestion: 'Add a product or brand name for better ad copy',
  },
  WEAK_VALUE_PROP: {
    field: 'brand.valueProposition',
    message: 'Value proposition should be descriptive (10+ characters)',
    suggestion: 'A clear value proposition improves AI-generated ad copy',
  },
  MISSING_TARGET_COUNTRIES: { field: 'brand.targetCountries', message: 'At least one target country is required' },
  INVALID_BUDGET: { field: 'budget.totalBudget', message: 'Budget must be greater than 0' },
  LOW_BUDGET: {
    field: 'budget.totalBudget',
    message: 'Budget is very low, may limit campaign effectiveness',
    suggestion: 'Consider a minimum budget of $10/day per platform',
  },
  MISSING_START_DATE: { field: 'budget.startDate', message: 'Start date is required' },
  PAST_START_DATE: { field: 'budget.startDate', message: 'Start date cannot be in the past' },
  INVALID_DATE_RANGE: { field: 'budget.endDate', message: 'End date must be after start date' },
  INVALID_ALLOCATION: { field: 'budget.platformAllocation', message: 'Platform allocation must total 100%' },
  MISSING_GEO_TARGETING: { field: 'targeting.geo.included', message: 'At least one geographic target is required' },
  MISSING_PERSONAS: {
    field: 'targeting.personas',
    message: 'No audience personas defined',
    suggestion: 'Define target audience personas for better targeting',
  },
  BROAD_TARGETING: {
    field: 'targeting',
    message: 'Targeting is very broad, may result in inefficient spend',
    suggestion: 'Consider narrowing geographic or demographic targeting',
  },
  MISSING_KEYWORDS: {
    field: 'targeting.keywordGroups',
    message: 'No keyword groups defined for Google campaigns',
    suggestion: 'Add keyword groups for Search campaigns',
  },
  INVALID_MAX_SPEND: {
    field: 'guardrails.maxDailySpend',
    message: 'Maximum daily spend must be greater than 0',
  },
  HIGH_BUDGET_CHANGE: {
    field: 'guardrails.maxChangePerDay.budget',
    message: 'Allowing >50% budget changes per day is risky',
    suggestion: 'Consider limiting to 20-30% for stability',
  },
  SHORT_COOLDOWN: {
    field: 'guardrails.cooldownMinutes',
    message: 'Very short cooldown period may cause over-optimization',
    suggestion: 'Consider 60+ minute cooldown for stability',
  },
  HEADLINES_FILTERED: {
    field: 'creative.headlineLibrary',
    message: 'Some headlines were excluded (not marked for Google)',
  },
  FEW_PMAX_HEADLINES: {
    field: 'creative.headlineLibrary',
    message: 'Performance Max works best with 5+ headlines',
    platformNote: 'Google recommends 5-15 headlines for optimal performance',
  },
  MISSING_PIXEL: {
    field: 'conversion.platformMapping.tiktok',
    message: 'No TikTok pixel configured for conversion tracking',
    platformNote: 'Conversion campaigns require a TikTok pixel',
  },
  NO_PRIMARY_TEXT: {
    field: 'creative.primaryTextLibrary',
    message: 'No ad text marked for TikTok',
    platformNote: 'Using first available text',
  },
  INVALID_CAMPAIGN_NAME: { field: 'campaign.name', message: 'Campaign name must be 1-400 characters' },
  MISSING_BUDGET: { field: 'campaign.daily_budget', message: 'Campaign must have a daily budget of at least $1' },
  MISSING_GEO: {
    field: 'adSets.targeting.geo_locations',
    message: 'At least one geographic target is required',
  },
  MISSING_PRIMARY_TEXT: { field: 'ads.creative', message: 'Primary text is required for ad creative' },
  MISSING_IMAGE_HASH: {
    field: 'ads.creative.link_data.image_hash',
    message: 'Image hash will be injected during publishing. No action needed now.',
    platformNote: 'Real image_hash is set during Step 8 of the publish workflow',
  },
  // Money that nobody meant to spend, and ads for people whom nobody meant.
  MISSING_END_DATE: { field: 'budget.endDate', message: 'A total budget needs an end date' },
  OVER_BUDGET: { field: 'budget.totalBudget', message: 'The campaigns would cost more than the program has' },
  OVER_MAX_SPEND: {
    field: 'guardrails.maxDailySpend',
    message: 'The campaigns would cost more than a day may cost',
  },
  NO_AGE_RANGE: {
    field: 'targeting.personas',
    message: 'Google Ads has no age group within these ages. Choose a wider span',
  },
  FEW_GOOGLE_TEXTS: {
    field: 'creative.headlineLibrary',
    message: 'Google Ads needs at least 3 headlines and 2 descriptions',
  },
  NO_SHORT_TEXTS: {
    field: 'creative.headlineLibrary',
    message: 'Performance Max needs a headline of at most 15 characters, and a description of at most 60',
  },
  NO_KEYWORDS: { field: 'targeting.keywordGroups', message: 'A search campaign needs keywords' },
  NO_PHONES: {
    field: 'targeting.devices',
    message: 'TikTok shows ads on phones alone. Choose phones, or all devices',
  },
  NO_LANDING_PAGE: { field: 'creative.landingPages', message: 'Ads need a page to which they lead' },
  NO_HEADLINE: { field: 'creative.headlineLibrary', message: 'No headline is marked for this network' },
} satisfies Record<string, Text>

export type IssueCode = keyof typeof texts

export const issue = (code: IssueCode, changes: Partial<Text> = {}): SpecIssue => ({ code, ...texts[code], ...changes })

/** A list that several builders add to names each finding once. */
export function addOnce(list: SpecIssue[], code: IssueCode, changes?: Partial<Text>): void {
  const added = issue(code, changes)
  if (!list.some((one) => one.code === code && one.message === added.message)) list.push(added)
}

export const resultOf = (errors: SpecIssue[], warnings: SpecIssue[]): SpecValidationResult => ({
  valid: errors.length === 0,
  errors,
  warnings,
})
