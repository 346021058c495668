import { decodeText } from '~/packages/core/files/decodeText'
import type { ChatStyle } from '~/packages/core/ai/chatStyles'
import { dataUrlOf } from '~/packages/core/files/dataUrlOf'
import { acceptFiles } from '~/shared/ui/acceptedFiles'
import { modelFileAccept, modelMaxFileSizeMb } from '~/modules/gateway/client/fileRules'

/** Why a model does not take a file, if so. */
export function refusalOfFile(file: File, modelId: string): 'kind' | 'size' | undefined {
  const rules = { accept: modelFileAccept(modelId), maxBytes: modelMaxFileSizeMb(modelId) * 1_000_000 }
  const [refused] = acceptFiles([file], { ...rules, multiple: true }).refused
  return refused && (refused.reason === 'size' ? 'size' : 'kind')
}

/** A file as part of a question, in the style of the model. Texts go as what they say. */
export async function partOfFile(file: File, style: ChatStyle): Promise<object> {
  const isPicture = file.type.startsWith('image/')
  if (!isPicture && file.type !== 'application/pdf')
    return { type: 'text', text: `${file.name}:\n${decodeText(await file.arrayBuffer())}` }
  const url = await dataUrlOf(file)
  if (style === 'anthropic') {
    const data = url.slice(url.indexOf(',') + 1)
    return { type: isPicture ? 'image' : 'document', source: { type: 'base64', media_type: file.type, data } }
  }
  return isPicture
    ? { type: 'image_url', image_url: { url } }
    : { type: 'file', file: { filename: file.name, file_data: url } }
}
