/** The keys of all files that a stored design names, wherever they stand in it. */
export function usedFiles(content: string): string[] {
  const keys = new Set<string>()
  JSON.parse(content, (name, value: unknown) => {
    if (/storageKey$/i.test(name) && typeof value === 'string' && value) keys.add(value)
    return undefined
  })
  return [...keys]
}
