const prefixes = ['ai_', 'ai.', 'ai-', 'gateway_', 'gateway.', 'edge_', 'edge.', 'omnar_', 'hub_']

const spellings: Record<string, string> = {
  ai: 'AI',
  api: 'API',
  crm: 'CRM',
  csv: 'CSV',
  dam: 'DAM',
  hr: 'HR',
  id: 'ID',
  kb: 'Knowledge Base',
  ocr: 'OCR',
  pdf: 'PDF',
  rag: 'RAG',
  seo: 'SEO',
  sms: 'SMS',
  stt: 'Speech to Text',
  tts: 'Text to Speech',
  url: 'URL',
}

/** The name of an AI operation for people: "generateBrandLogo" is "Generate Brand Logo". */
export function formatAIOperationName(key: string): string {
  const name = key.trim()
  const prefix = prefixes.find((known) => name.startsWith(known) && name.length > known.length) ?? ''
  const words = name
    .slice(prefix.length)
    .replace(/([a-z0-9])([A-Z])/g, '$1 $2')
    .split(/[\s._-]+/)
    .filter(Boolean)
    .map((word) => word.toLowerCase())
  return words.map((word) => spellings[word] ?? word[0]!.toUpperCase() + word.slice(1)).join(' ') || 'AI Operation'
}

/** The first that fits counts. */
const categories: [category: string, signs: RegExp][] = [
  ['Voice & Communication', /stt|tts|voice|call|convai|transcrib|phone|sms|tele/],
  ['Knowledge & Ingestion', /rag|document|knowledge|ingest|index|embedding|retriev|wiki|(?<![a-z0-9])kb(?![a-z0-9])/],
  ['High-Value Generation', /video|image|logo|music|soundtrack|background|generate|design|template|render/],
  ['Document Generation', /proposal|quote|mail|email|meeting|pdf|compare|invoice/],
  ['CRM & Data', /data_quality|crm|entity|duplicate|deal|sentiment/],
  ['Assets & DAM', /dam|asset/],
]

/** The group in which the use of an AI operation is counted. */
export function categorizeAIOperation(key: string): string {
  const name = key.toLowerCase()
  return categories.find(([, signs]) => signs.test(name))?.[0] ?? 'Standard AI Operations'
}
