/** The same test as in the database, before an envelope goes out. */
export const isEmailAddress = (text: string): boolean => /^[^@\s,;<>]+@[^@\s,;<>]+\.[^@\s,;<>.]+$/.test(text)
