export const notesAddress = '/intelligence/live/ai-notes'
export const recordingAddress = (id: string) => `${notesAddress}/${id}`
