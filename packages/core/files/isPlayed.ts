/** Films, sounds and PDFs: a link shows them whole to people outside, who need not take the file for it. */
export const isPlayed = (type?: string | null): boolean => /^(video|audio)\/|^application\/pdf$/.test(type ?? '')
