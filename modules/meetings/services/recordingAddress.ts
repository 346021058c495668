export const notesAddress = '/intelligence/live/ai-notes'
export const recordingAddress = (id: string) => `${notesAddress}/${id}`
/** Those that others have shared with the person. Whoever has just kept one finds it there first. */
export const sharedNotesAddress = `${notesAddress}?shared`
export const keptRecordingKey = 'zorvex:kept-recording'
