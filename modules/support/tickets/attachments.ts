export const attachmentRules = {
  most: 10,
  fileBytes: 10 * 1024 * 1024,
  allBytes: 30 * 1024 * 1024,
  endings: 'png jpg jpeg gif webp heic svg pdf txt csv doc docx xls xlsx ppt pptx zip mp4 mov'.split(' '),
  types: /^(image|video|text)\/|^application\/(pdf|zip|x-zip-compressed|msword|vnd\.(ms-|openxmlformats-))/,
}

export type AttachmentProblem =
  | { key: 'tooManyFiles' | 'totalTooLarge' }
  | { key: 'unsupportedFile' | 'fileTooLarge'; filename: string }

/** Which of the chosen files may come along, beside those that do already. */
export function addDialogAttachments(
  attached: File[],
  chosen: File[],
): { added: File[]; problems: AttachmentProblem[] } {
  const { most, fileBytes, allBytes, endings, types } = attachmentRules
  const room = Math.max(0, most - attached.length)
  const problems: AttachmentProblem[] = chosen.length > room ? [{ key: 'tooManyFiles' }] : []
  const added: File[] = []
  const sizeOf = (files: File[]) => files.reduce((sum, { size }) => sum + size, 0)
  for (const file of chosen.slice(0, room)) {
    const { name: filename, size, type } = file
    const ending = filename.split('.').pop()?.toLowerCase() ?? ''
    if (!endings.includes(ending) || (type && !types.test(type))) problems.push({ key: 'unsupportedFile', filename })
    else if (size > fileBytes) problems.push({ key: 'fileTooLarge', filename })
    else if (sizeOf([...attached, ...added, file]) > allBytes) problems.push({ key: 'totalTooLarge' })
    else added.push(file)
  }
  return { added, problems }
}
