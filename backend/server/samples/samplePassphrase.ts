/** Opens the passwords of everybody in the sample workspace who has some. */
export const samplePassphrase = 'kiln harbour lantern oak'
