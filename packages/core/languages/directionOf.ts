const mirrored = new Set(['ar', 'he'])

/** Whether a language is read from the right. */
export const directionOf = (language: string): 'rtl' | 'ltr' => (mirrored.has(language) ? 'rtl' : 'ltr')
