/**
 * Knows which files a model takes and how large they may be, and words this for file fields and
 * for readers. Both wordings start from the MIME types of a model in `gatewayModels` and look up
 * extensions or labels in `fileTypes`. A model that is not listed gets fixed answers instead: a
 * broad list of types and 10 MB.
 */
type FileCapabilities = { supported_mime_types: string[]; max_file_size_mb: number }

const texts = ['application/json', 'text/csv', 'text/html', 'text/markdown', 'text/plain', 'text/xml', 'text/yaml']
const TEXT_FILE_CAPABILITIES: FileCapabilities = { supported_mime_types: texts, max_file_size_mb: 10 }
/**
 * toSpliced returns a new list, so `texts` stays without PDF for the models that read only text.
 * PDF lands second, right after JSON, and the accept string keeps this order.
 */
const DOCUMENT_FILE_CAPABILITIES: FileCapabilities = {
  supported_mime_types: texts.toSpliced(1, 0, 'application/pdf'),
  max_file_size_mb: 10,
}
const LARGE_DOCUMENT_FILE_CAPABILITIES: FileCapabilities = { ...DOCUMENT_FILE_CAPABILITIES, max_file_size_mb: 20 }

/** Models whose limits are known. All others take what most do. */
export const gatewayModels: { id: string; file_capabilities?: FileCapabilities }[] = [
  { id: 'gpt-4.1-nano', file_capabilities: TEXT_FILE_CAPABILITIES },
  { id: 'gemini-3.1-flash-lite', file_capabilities: DOCUMENT_FILE_CAPABILITIES },
  { id: 'gemini-2.0-flash', file_capabilities: DOCUMENT_FILE_CAPABILITIES },
  { id: 'gemini-3.1-pro', file_capabilities: LARGE_DOCUMENT_FILE_CAPABILITIES },
]

/**
 * The `undefined` in the type makes callers deal with a MIME type that has no entry. Such a type
 * adds no extension to the accept string, but appears among the labels under its MIME name.
 */
const fileTypes: Record<string, { extensions: string; label: string } | undefined> = {
  'text/plain': { extensions: '.txt,.log,.toml', label: 'TXT' },
  'text/markdown': { extensions: '.md', label: 'MD' },
  'text/csv': { extensions: '.csv', label: 'CSV' },
  'text/html': { extensions: '.html', label: 'HTML' },
  'text/xml': { extensions: '.xml', label: 'XML' },
  'text/yaml': { extensions: '.yml,.yaml', label: 'YAML' },
  'application/json': { extensions: '.json', label: 'JSON' },
  'application/pdf': { extensions: '.pdf', label: 'PDF' },
}

/**
 * Gives undefined both for an unknown id and for a listed model without capabilities, so the two
 * are treated alike. The id has to match exactly.
 */
const capabilitiesOf = (modelId: string) => gatewayModels.find(({ id }) => id === modelId)?.file_capabilities

export const modelMimeTypes = (modelId: string): string[] | undefined => capabilitiesOf(modelId)?.supported_mime_types
export const modelMaxFileSizeMb = (modelId: string): number => capabilitiesOf(modelId)?.max_file_size_mb ?? 10

/** For a file field. */
export function modelFileAccept(modelId: string): string {
  // Images are accepted in either case, although the lists of MIME types never name them. One type
  // may bring several extensions: YAML adds both .yml and .yaml.
  const types = modelMimeTypes(modelId)
  if (!types) return 'image/*,.txt,.md,.csv,.json,.xml,.html,.pdf,.log,.yml,.yaml,.toml'
  return ['image/*', ...types.flatMap((type) => fileTypes[type]?.extensions ?? [])].join(',')
}

/** "Images", then the kinds of files by name. */
export function modelFileTypeLabels(modelId: string): string[] {
  const types = modelMimeTypes(modelId)
  if (!types) return ['Images', 'TXT', 'MD', 'CSV', 'JSON', 'YAML', 'HTML', 'XML', 'PDF']
  // By their signs, in every language alike.
  return ['Images', ...types.map((type) => fileTypes[type]?.label ?? type).toSorted((a, b) => (a < b ? -1 : 1))]
}
