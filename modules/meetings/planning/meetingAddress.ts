/** Where Home opens a meeting, by its id, "new" or "all". */
export const meetingAddress = (id: string): string => `/home?meeting=${id}`
