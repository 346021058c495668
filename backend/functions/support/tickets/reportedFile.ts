import * as v from 'valibot'

/** A file that whoever reports something has stored with it. */
export const reportedFile = v.object({
  filename: v.string(),
  size: v.number(),
  content_type: v.string(),
  storage_key: v.pipe(v.string(), v.startsWith('feedback/')),
  bucket: v.literal('support-attachments'),
})
