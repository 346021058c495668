/** Where templates are filled in with what is known already. */
export const fillAddress = (ids: string[], language?: string): string =>
  `/create/templates/fill?templates=${ids.join(',')}&mode=fill${language ? `&lang=${language}` : ''}`

export const folderAddress = (id: string): string => `/create/projects?folder=${id}`
