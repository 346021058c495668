import type { ReactNode } from 'react'

/**
 * Writes components as markup, without React, which is several times larger: the first picture of a design is drawn by the same
 * components as ever, and they stand in its place once React is here. Nothing follows a change.
 */
type Written = { markup: string }
type Drawn = Written | Drawn[] | string | number | bigint | boolean | null | undefined
type Props = { children?: Drawn; [name: string]: unknown }
type Component = (props: Props) => Drawn

export const Fragment = ({ children }: Props): Drawn => children

const escaped = (text: string) => text.replace(/[&<>"']/g, (sign) => `&#${sign.charCodeAt(0)};`)

function write(drawn: Drawn): string {
  if (Array.isArray(drawn)) return drawn.map(write).join('')
  if (typeof drawn === 'object') return drawn?.markup ?? ''
  return typeof drawn === 'boolean' || drawn === undefined ? '' : escaped(String(drawn))
}

/** For all else it is React that is used here. */
export const markupOf = (drawn: ReactNode): string => write(drawn as Drawn)

const hyphened = (name: string) => name.replace(/[A-Z]/g, (letter) => `-${letter.toLowerCase()}`)

/** Numbers that are no lengths. */
const plainNumbers =
  /^(?:-|aspectRatio|animationIterationCount|column(?:s|Count)|(?:fill|flood|stop|stroke)Opacity|flex|font(?:Weight|SizeAdjust)|grid|line(?:Clamp|Height)|opacity|order|orphans|scale|stroke|tabSize|widows|zIndex|zoom|Webkit(?:BoxFlex|LineClamp))/

/** Values come from whoever made the design: none may bring along other properties, which React would not let in either. */
function valueAlone(property: string, value: string): string {
  if (!value.includes(';')) return value
  const { style } = document.createElement('i')
  style.setProperty(property, value)
  return style.getPropertyValue(property)
}

function styleOf(style: object): string {
  const rules = Object.entries(style).flatMap(([name, value]: [string, unknown]) => {
    if ((typeof value !== 'string' && typeof value !== 'number') || value === '') return []
    const isLength = typeof value === 'number' && value !== 0 && !plainNumbers.test(name)
    const property = name.startsWith('--') ? name : hyphened(name).replace(/^ms-/, '-ms-')
    return `${property}:${valueAlone(property, String(value).trim())}${isLength ? 'px' : ''}`
  })
  return rules.join(';')
}

const otherNames: Record<string, string> = { className: 'class', htmlFor: 'for', xlinkHref: 'xlink:href' }
/** Drawings write these with a hyphen, and names such as `viewBox` as they are. */
const hyphenedNames =
  /^(?:alignmentBaseline|baselineShift|clip(?:Path|Rule)|color(?:Interpolation\w*|Rendering)|dominantBaseline|fill(?:Opacity|Rule)|flood\w+|font\w+|letterSpacing|lightingColor|marker(?:End|Mid|Start)|paintOrder|pointerEvents|shapeRendering|stop(?:Color|Opacity)|stroke\w+|text(?:Anchor|Decoration|Rendering)|vectorEffect|wordSpacing|writingMode)$/

function attributeOf([name, value]: [string, unknown]): string {
  if (/^(?:key|ref|children|dangerouslySetInnerHTML|on.*)$/i.test(name)) return ''
  if (name === 'style' && typeof value === 'object' && value) {
    const style = styleOf(value)
    return style && ` style="${escaped(style)}"`
  }
  const written = otherNames[name] ?? (hyphenedNames.test(name) ? hyphened(name) : name)
  if (typeof value === 'string' || typeof value === 'number') return ` ${written}="${escaped(String(value))}"`
  if (typeof value !== 'boolean') return ''
  if (/^(?:aria-|data-|draggable|contentEditable|spellCheck)/.test(name)) return ` ${written}="${value}"`
  return value ? ` ${written}=""` : ''
}

const isEmpty = /^(?:br|col|hr|img|input|source|track|wbr)$/

export function jsx(type: string | Component, props: Props): Drawn {
  if (typeof type === 'function') return type(props)
  const start = `<${type}${Object.entries(props).map(attributeOf).join('')}>`
  const inner = props.dangerouslySetInnerHTML as { __html: string } | undefined
  return { markup: isEmpty.test(type) ? start : `${start}${inner?.__html ?? write(props.children)}</${type}>` }
}
export const jsxs = jsx

export const createElement = (type: string | Component, props: Props | null, ...children: Drawn[]): Drawn =>
  jsx(type, { ...props, ...(children.length > 0 && { children }) })

type Context<Value> = Component & { value: Value }
export const createContext = <Value>(value: Value): Context<Value> => Object.assign(Fragment.bind(null), { value })
export const useContext = <Value>({ value }: Context<Value>): Value => value
export const forwardRef = (draw: (props: Props, ref: null) => Drawn) => (props: Props) => draw(props, null)
export const memo = (component: Component) => component

let count = 0
export const useId = () => `first-${(count += 1)}`
export const useMemo = <Value>(work: () => Value): Value => work()
export const useState = <Value>(first: Value | (() => Value)) => [
  first instanceof Function ? first() : first,
  () => undefined,
]
export const useSyncExternalStore = <Value>(_follow: unknown, read: () => Value): Value => read()
/** They belong to what stays. */
export const useEffect = () => undefined
export const useInsertionEffect = useEffect
