/** The largest file that goes into the knowledge base. */
export const mostSourceBytes = 20_971_520

const acceptedTypes =
  /^(application\/(pdf|json|msword|vnd\.ms-(excel|powerpoint)|vnd\.openxmlformats-officedocument\..+)|(image|audio|text)\/.+)$/
const acceptedEndings =
  /\.(pdf|docx?|xlsx?|pptx?|txt|md|csv|json|html?|png|jpe?g|gif|webp|svg|heic|avif|mp3|m4a|wav|ogg|flac|aac)$/i

/** Whether a file of this kind can be read there, by its type or the end of its name. */
export const isAcceptedSource = (name: string, type: string): boolean =>
  acceptedTypes.test(type) || acceptedEndings.test(name)
