import { attributeOf, childAt, childrenOf } from '~/modules/exchange/services/slides/officePackage'

const sums: Record<string, string> = { '∑': '\\sum', '∏': '\\prod', '∫': '\\int', '⋃': '\\bigcup', '⋂': '\\bigcap' }
const accents: Record<string, string> = { '̂': '\\hat', '̃': '\\tilde', '̅': '\\bar', '⃗': '\\vec', '̇': '\\dot' }
const valueOf = (element: Element | undefined) => attributeOf(element, 'val')

/** An equation of a word processor as LaTeX; nothing where it is empty. */
export function readMath(element: Element | undefined): string {
  return Array.from(element?.children ?? [])
    .map((part) => {
      const own = (name: string) => `{${readMath(childAt(part, name))}}`
      const properties = childAt(part, `${part.localName}Pr`)
      switch (part.localName) {
        case 'r':
          return childrenOf(part, 't')
            .map(({ textContent }) => (textContent ?? '').replace(/[{}#%&$_]/g, String.raw`\$&`))
            .join('')
        case 'f':
          return `\\frac${own('num')}${own('den')}`
        case 'sSup':
          return `${own('e')}^${own('sup')}`
        case 'sSub':
          return `${own('e')}_${own('sub')}`
        case 'sSubSup':
          return `${own('e')}_${own('sub')}^${own('sup')}`
        case 'rad': {
          const degree = readMath(childAt(part, 'deg'))
          return `\\sqrt${degree && `[${degree}]`}${own('e')}`
        }
        case 'nary':
          return `${sums[valueOf(childAt(properties, 'chr')) ?? '∫'] ?? '\\int'}_${own('sub')}^${own('sup')}${own('e')}`
        case 'acc':
          return `${accents[valueOf(childAt(properties, 'chr')) ?? '̂'] ?? '\\hat'}${own('e')}`
        case 'd': {
          const [open, close] = [childAt(properties, 'begChr'), childAt(properties, 'endChr')].map(valueOf)
          const sign = (text: string | undefined, usual: string) =>
            (text ?? usual).replace(/[{}]/, String.raw`\$&`) || '.'
          const inner = childrenOf(part, 'e').map(readMath).join(', ')
          return `\\left${sign(open, '(')}${inner}\\right${sign(close, ')')}`
        }
        default:
          return part.localName.endsWith('Pr') ? '' : readMath(part)
      }
    })
    .join('')
    .trim()
}
