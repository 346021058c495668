const page = '/intelligence/kb'

/** On phones "all" stands for the documents of all folders: there the folders come first. */
export const allDocuments = 'all'

export const folderAddress = (id: string): string => `${page}?folder=${id}`
export const documentAddress = (id: string): string => `${page}?document=${id}`
