/** Kinds of work, in the order in which a name is looked at: a call about documents is a call. */
const categories = [
  ['Voice & Communication', /stt|tts|voice|call|convai|transcrib|phone|sms|tele/],
  ['Knowledge & Ingestion', /rag|document|knowledge|ingest|index|embedding|retriev|wiki|(?<![a-z0-9])kb(?![a-z0-9])/],
  ['High-Value Generation', /video|image|logo|music|soundtrack|background|generate|design|template|render/],
  ['Document Generation', /proposal|quote|mail|email|meeting|pdf|compare|invoice/],
  ['CRM & Data', /data_quality|crm|entity|duplicate|deal|sentiment/],
  ['Assets & DAM', /dam|asset/],
] as const
export type AiCategory = (typeof categories)[number][0] | 'Standard AI Operations'

/** What kind of work AI did, by the name under which it is counted. */
export function categorizeAIOperation(operation: string): AiCategory {
  const name = operation.toLowerCase()
  return categories.find(([, words]) => words.test(name))?.[0] ?? 'Standard AI Operations'
}

const prefixes = ['ai-', 'ai_', 'epos-', 'glinto-', 'dam-', 'brand-hub-']
const spellings: Record<string, string> = {
  ai: 'AI',
  crm: 'CRM',
  pdf: 'PDF',
  sms: 'SMS',
  kb: 'KB',
  webchat: 'Web Chat',
}

/** "generateBrandLogo" and "generate-brand-logo" as people read it: "Generate Brand Logo". */
export function formatAIOperationName(operation: string): string {
  const name = operation.trim()
  const prefix = prefixes.find((start) => name.startsWith(start) && name.length > start.length) ?? ''
  const words = name
    .slice(prefix.length)
    .replaceAll(/([a-z0-9])([A-Z])/g, '$1 $2')
    .split(/[\s._-]+/)
    .filter(Boolean)
    .map((word) => word.toLowerCase())
  return words.map((word) => spellings[word] ?? word[0]?.toUpperCase() + word.slice(1)).join(' ') || 'AI Operation'
}
