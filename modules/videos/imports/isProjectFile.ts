/** What other editing programs make, alone or in an archive with its media. */
export const isProjectFile = ({ name }: Pick<File, 'name'>): boolean => /\.(prproj|zip)$/i.test(name)

export const projectTypes = '.prproj,.zip'
