/** A name as papers and letters in that language address it: Japanese has a word behind each company, and another one behind each person. */
export const addressed = (name: string, kind: 'company' | 'person', language: string): string =>
  !name || !/^ja\b/.test(language) || /(御中|様|殿|先生)$/.test(name)
    ? name
    : `${name} ${kind === 'company' ? '御中' : '様'}`

/** Whom a paper names besides the company. A contact that has its name, as one made from a mail of the company, is nobody else. */
export const personBeside = (company: string | null | undefined, person: string | null | undefined) =>
  person && person !== company ? person : undefined
