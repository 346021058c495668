/** Words that would make a workspace look like the platform itself. */
const platformWords = [
  'admin',
  'api',
  'app',
  'auth',
  'billing',
  'help',
  'official',
  'omnar',
  'security',
  'settings',
  'support',
  'system',
  'zorvex',
]
/** Well-known companies, whose name only they may take. */
const brandNames = [
  'adobe',
  'amazon',
  'apple',
  'facebook',
  'google',
  'ikea',
  'instagram',
  'linkedin',
  'meta',
  'microsoft',
  'netflix',
  'nike',
  'openai',
  'paypal',
  'samsung',
  'spotify',
  'stripe',
  'tesla',
  'tiktok',
  'visa',
  'whatsapp',
  'youtube',
]

/** The database keeps the same from being the address of a website. */
export const protectedNames = [...platformWords, ...brandNames]

export type ProtectedNameResult = { isProtected: boolean; reason: 'platform' | 'brand' | null; matched: string | null }

/** Whether a name is kept from being taken by just anyone. */
export function checkProtectedWorkspaceName(name: string): ProtectedNameResult {
  const matched = name.toLowerCase().replace(/[^a-z0-9]/g, '')
  if (platformWords.includes(matched)) return { isProtected: true, reason: 'platform', matched }
  if (matched && (brandNames.includes(matched) || matched.length < 3)) {
    return { isProtected: true, reason: 'brand', matched }
  }
  return { isProtected: false, reason: null, matched: null }
}
