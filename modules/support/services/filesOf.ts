import type { Json } from '~/packages/db/database.types'
import { jsonObject } from '~/packages/db/jsonObject'

/** A file that came with a ticket, an answer or a form. */
export type AttachedFile = {
  filename: string
  size: number
  content_type?: string
  storage_key: string
  bucket: string
}

export function filesOf(attachments: Json | undefined): AttachedFile[] {
  if (!Array.isArray(attachments)) return []
  return attachments.flatMap((value) => {
    const { filename, size, content_type, storage_key, bucket } = jsonObject(value ?? null)
    if (typeof storage_key !== 'string' || typeof bucket !== 'string') return []
    const name = typeof filename === 'string' ? filename : (storage_key.split('/').pop() ?? '')
    return [
      {
        filename: name,
        size: Number(size) || 0,
        content_type: typeof content_type === 'string' ? content_type : undefined,
        storage_key,
        bucket,
      },
    ]
  })
}
