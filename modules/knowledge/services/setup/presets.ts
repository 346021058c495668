import { text, type Text } from '~/packages/core/text'
import { jsonObject, type JsonObject } from '~/packages/db/jsonObject'
import type { Translate } from '~/packages/core/translations'

export type PresetFolder = { key: string; defaultName: string }
export type Preset = { id: string; defaultDisplayName: string; folders: PresetFolder[]; description?: Text }

const preset = (id: string, defaultDisplayName: string, names: string[]): Preset => ({
  id,
  defaultDisplayName,
  folders: names.map((defaultName) => ({ key: defaultName.toLowerCase().replaceAll(' ', '_'), defaultName })),
})

/** Folders with which a kind of business begins its knowledge base. */
export const presets: Preset[] = [
  preset('general', 'General', ['Documents', 'Contracts', 'Proposals', 'Reports', 'Templates', 'Archive']),
  preset('sales', 'Sales', ['Proposals', 'Pricing', 'Case Studies', 'Battlecards', 'Contracts', 'Testimonials']),
  preset('marketing', 'Marketing', ['Brand Guidelines', 'Campaigns', 'Content', 'Research', 'Competitors', 'Assets']),
  preset('legal', 'Legal', ['Contracts', 'NDAs', 'Policies', 'Compliance', 'Case Files', 'Templates']),
  preset('finance', 'Finance', ['Invoices', 'Statements', 'Tax', 'Budgets', 'Vendor Contracts', 'Forecasts']),
  preset('hr', 'HR & People', ['Onboarding', 'Policies', 'Handbook', 'Benefits', 'Training', 'Reviews']),
  {
    ...preset('custom', 'Custom', []),
    description: text('kb:presets.custom.description', 'Start from scratch with your own folders.'),
  },
]

export const presetName = (t: Translate, { id, defaultDisplayName }: Preset): string =>
  t(`kb:presets.${id}.name`, defaultDisplayName)
export const folderName = (t: Translate, { id }: Preset, { key, defaultName }: PresetFolder): string =>
  t(`kb:presets.${id}.folders.${key}`, defaultName)

/** What a business says of itself, in English or Norwegian. The first that fits counts. */
const industries: [RegExp, string][] = [
  [/\b(?:law|legal|attorney|solicitor|notar|advokat|juri|juss)/i, 'legal'],
  [/\b(?:human resources|hr|recruit|staffing|people ops|bemanning|rekrutter)/i, 'hr'],
  [/\b(?:account|financ|bank|insur|audit|tax|invest|regnskap|finans|forsikring|revisjon)/i, 'finance'],
  [/\b(?:market|advertis|agency|media|brand|public relations|reklame|markedsf|kommunikasjon)/i, 'marketing'],
  [
    /\b(?:sales|retail|wholesale|e-?commerce|commerce|distribut|trade|shop|store|salg|butikk|handel|nettbutikk)/i,
    'sales',
  ],
]

/** The preset that suits a business, by what it chose before or has told of itself. */
export function recommendPreset(profile?: JsonObject | null): string {
  if (!profile) return 'general'
  const chosen = presets.find(({ id }) => id === jsonObject(profile.kb_setup).presetId)
  if (chosen) return chosen.id
  const told = [profile, jsonObject(profile.company_profile), jsonObject(profile.lastSetupData)]
  const texts = told.flatMap(({ industry, business_type }) => [industry, business_type])
  for (const one of texts) {
    const [, id] = (typeof one === 'string' && industries.find(([pattern]) => pattern.test(one))) || []
    if (id) return id
  }
  return 'general'
}

export type SetupFolder = { name: string; key?: string }

/** What is wrong with a list of folders; nothing where it can be used. */
export function validateSetupFolders(folders: SetupFolder[], t: Translate): string[] {
  const names = folders.map(({ name }) => name.trim())
  const filled = names.filter((name) => name !== '').map((name) => name.toLowerCase())
  const rules: [isBroken: boolean, message: string][] = [
    [folders.length < 2, t('kb:setup.steps.folders.validation.tooFew', 'Pick at least 2 folders.')],
    [folders.length > 12, t('kb:setup.steps.folders.validation.tooMany', 'No more than 12 folders.')],
    [names.includes(''), t('kb:setup.steps.folders.validation.empty', "Folder name can't be empty.")],
    [
      names.some((name) => name.length > 40),
      t('kb:setup.steps.folders.validation.tooLong', 'Folder names must be 40 characters or fewer.'),
    ],
    [
      new Set(filled).size < filled.length,
      t('kb:setup.steps.folders.validation.duplicate', 'Folder names must be unique.'),
    ],
  ]
  return rules.flatMap(([isBroken, message]) => (isBroken ? [message] : []))
}
