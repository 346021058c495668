import { escapeMarkup } from '~/packages/core/escapeMarkup'

/** A shape of a drawing that has a colour. */
export type SvgShapeItem = {
  /** Its place among them. */
  index: number
  label: string
  fill?: string
  stroke?: string
  tag: string
  pickerId?: string
  pickerName?: string
}

/** Shapes that change their colour together. */
export type SvgColorGroup = {
  pickerId: string
  pickerName: string
  fill?: string
  stroke?: string
  curveIndices: number[]
}

const shapes = /<(path|polyline|polygon|line|circle|ellipse|rect)\b((?:"[^"]*"|'[^']*'|[^'">])*?)(\/?)>/gi

const declaration = (name: string) => new RegExp(`((?:^|;)\\s*${name}\\s*:\\s*)([^;]+)`, 'i')

function attributeIn(attributes: string, name: string): string | undefined {
  const found = new RegExp(`(?:^|\\s)${name}\\s*=\\s*(?:"([^"]*)"|'([^']*)')`, 'i').exec(attributes)
  return (found?.[1] ?? found?.[2]) || undefined
}

/** What is seen: a style counts more than an attribute. */
function colorIn(attributes: string, name: 'fill' | 'stroke'): string | undefined {
  const styled = declaration(name)
    .exec(attributeIn(attributes, 'style') ?? '')?.[2]
    ?.trim()
  return styled || attributeIn(attributes, name)
}

const isColored = (attributes: string) => colorIn(attributes, 'fill') !== 'none' || !!colorIn(attributes, 'stroke')

const nameOfTag = (tag: string) => tag.charAt(0).toUpperCase() + tag.slice(1)

export function extractSvgShapes(markup: string): SvgShapeItem[] {
  const found = Array.from(markup.matchAll(shapes)).filter(([, , attributes = '']) => isColored(attributes))
  return found.map(([, name = '', attributes = ''], index) => {
    const own = (attribute: string) => attributeIn(attributes, attribute)
    const tag = name.toLowerCase()
    const pickerName = own('data-picker-name')
    return {
      index,
      label: pickerName ?? own('id') ?? own('class') ?? `${nameOfTag(tag)} ${index + 1}`,
      fill: colorIn(attributes, 'fill'),
      stroke: colorIn(attributes, 'stroke'),
      tag,
      pickerId: own('data-picker-id') ?? own('data-color-group'),
      pickerName,
    }
  })
}

/** The shapes by their colours, and by what the artwork marks as one group. */
export function groupSvgColors(items: SvgShapeItem[]): SvgColorGroup[] {
  const groups = new Map<string, SvgColorGroup>()
  const seen = (color: string | undefined) => (color === 'none' ? undefined : color)
  for (const { index, label, pickerId, pickerName, ...item } of items) {
    const [fill, stroke] = [seen(item.fill), seen(item.stroke)]
    if (!fill && !stroke) continue
    const key = pickerId ? `marked ${pickerId}` : JSON.stringify([fill, stroke])
    const group = groups.get(key)
    if (group) group.curveIndices.push(index)
    else {
      const named = { pickerId: pickerId ?? crypto.randomUUID(), pickerName: pickerName ?? label }
      groups.set(key, { ...named, fill, stroke, curveIndices: [index] })
    }
  }
  return [...groups.values()]
}

/** The drawing with another colour of one shape, also where a style would hide it. Nothing else in it changes. */
export function setSvgShapeColor(markup: string, index: number, name: 'fill' | 'stroke', value: string): string {
  const color = escapeMarkup(value)
  const written = new RegExp(`(^|\\s)${name}\\s*=\\s*(?:"[^"]*"|'[^']*')`, 'i')
  const style = /(^|\s)style\s*=\s*(?:"([^"]*)"|'([^']*)')/i
  let at = 0
  return markup.replace(shapes, (found, tag: string, attributes: string, end: string) => {
    if (!isColored(attributes) || at++ !== index) return found
    const colored = written.test(attributes)
      ? attributes.replace(written, (_, space: string) => `${space}${name}="${color}"`)
      : `${attributes.trimEnd()} ${name}="${color}"`
    const styled = colored.replace(style, (whole, space: string, first?: string, second?: string) => {
      const rules = first ?? second ?? ''
      const next = rules.replace(declaration(name), (_, start: string) => start + color)
      return next === rules ? whole : `${space}style="${next}"`
    })
    return `<${tag}${styled}${end}>`
  })
}
