/** Apps by the keys that they have had over the years. */
const names = new Map(
  Object.entries({
    CRM: 'crm',
    Mail: 'mail,email,email-inbox',
    'Knowledge Base': 'knowledge,wiki',
    Marketing: 'marketing',
    Sales: 'sales',
    Support: 'support',
    Finance: 'finance',
    HR: 'hr',
    Workflows: 'workflows',
    Glinto: 'glinto',
    'Brand Studio': 'brand,brand-studio',
    DAM: 'dam',
    EPOS: 'epos',
    Retail: 'retail',
  }).flatMap(([name, keys]) => keys.split(',').map((key) => [key, name] as const)),
)

/** The name of an app by its key, for a sentence; where the catalogue knows one, that comes first. */
export function appDisplayName(key: string | null | undefined): string {
  if (!key) return 'this app'
  const known = names.get(key.toLowerCase())
  const words = key.split(/[-_]+/).filter(Boolean)
  return known ?? words.map((word) => word.charAt(0).toUpperCase() + word.slice(1)).join(' ')
}
