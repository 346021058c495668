const longest = 31

/** Names as other programs take them: without their signs, short, and each only once, in large or small letters. */
export function worksheetNames(names: string[]): string[] {
  const taken = new Set<string>()
  return names.map((name) => {
    const plain = name.replaceAll(/[\\/:*?[\]]/g, '_').slice(0, longest) || 'Sheet'
    let free = plain
    for (let count = 2; taken.has(free.toLowerCase()); count++) {
      const ending = ` ${count}`
      free = plain.slice(0, longest - ending.length) + ending
    }
    taken.add(free.toLowerCase())
    return free
  })
}
