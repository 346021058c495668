/** Where in the markup a value will stand, which decides what it may hold. */
export type Place =
  | { kind: 'text' }
  | { kind: 'style'; isAddress: boolean }
  | { kind: 'script' }
  /** Among the attributes of an element. */
  | { kind: 'tag' }
  | { kind: 'attribute'; name: string; isStart: boolean; isAddress: boolean }

/** Follows markup piece by piece, and says where it has come to. */
export function createPlaceReader() {
  let within: 'text' | 'tag' | 'value' | 'raw' | 'comment' = 'text'
  let element = ''
  let attribute = ''
  let quote = ''
  let read = ''

  function take(markup: string): void {
    for (let index = 0; index < markup.length; index++) {
      const sign = markup[index]!
      if (within === 'text') {
        if (sign !== '<') continue
        if (markup.startsWith('<!--', index)) within = 'comment'
        else {
          const name = /^<\/?([a-z][a-z0-9-]*)/i.exec(markup.slice(index, index + 40))?.[0]
          if (!name && index < markup.length - 1) continue
          element = name?.slice(1).toLowerCase() ?? ''
          index += (name?.length ?? 1) - 1
          within = 'tag'
          attribute = ''
        }
      } else if (within === 'comment') {
        if (markup.startsWith('-->', index)) within = 'text'
      } else if (within === 'raw') {
        if (markup.slice(index, index + element.length + 2).toLowerCase() === `</${element}`) {
          element = `/${element}`
          within = 'tag'
        } else read += sign
      } else if (within === 'value') {
        if (quote ? sign === quote : /[\s>]/.test(sign)) {
          within = 'tag'
          attribute = ''
          if (!quote) index--
        } else read += sign
      } else if (sign === '>') {
        within = element === 'style' || element === 'script' ? 'raw' : 'text'
        read = ''
      } else if (sign === '=') {
        const next = /^\s*(["']?)/.exec(markup.slice(index + 1))!
        quote = next[1] ?? ''
        index += next[0].length
        within = 'value'
        read = ''
      } else if (/[\s/]/.test(sign)) {
        if (!/^\s*=/.test(markup.slice(index))) attribute = ''
      } else attribute += sign.toLowerCase()
    }
  }

  function place(): Place {
    const isAddress = /url\(\s*['"]?$/i.test(read)
    if (within === 'raw') return element === 'style' ? { kind: 'style', isAddress } : { kind: 'script' }
    if (within === 'value') return { kind: 'attribute', name: attribute, isStart: read.trim() === '', isAddress }
    return within === 'tag' ? { kind: 'tag' } : { kind: 'text' }
  }

  /** A value stands here, so that what follows no longer begins the attribute. */
  const pass = () => {
    read += 'x'
  }

  return { take, place, pass }
}
