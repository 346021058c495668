/** The folder that the address names for what is begun there; without one it begins outside of folders. */
export function folderToBeginIn(): string | undefined {
  const folder = new URLSearchParams(location.search).get('folder') ?? ''
  return /^[\da-f-]{36}$/.test(folder) ? folder : undefined
}

/** The address of an editor that begins something new in this folder. */
export const beginIn = (href: string, folder: string | undefined): string =>
  folder ? `${href}${href.includes('?') ? '&' : '?'}folder=${folder}` : href
