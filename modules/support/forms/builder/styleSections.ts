import { text, type Text } from '~/packages/core/text'

type Choice = { value: string; label: Text }
export type StyleControl = { name: string; label: Text } & (
  | { kind: 'color' }
  /** In pixels. */
  | { kind: 'length'; most: number }
  | { kind: 'choice'; choices: Choice[]; usual?: string }
  | { kind: 'font' }
)
export type StyleSection = { id: string; title: Text; controls: StyleControl[] }

const color = (name: string, label: Text): StyleControl => ({ name, label, kind: 'color' })
const length = (name: string, label: Text, most = 100): StyleControl => ({ name, label, kind: 'length', most })
const choice = (name: string, label: Text, choices: Choice[], usual?: string): StyleControl => ({
  name,
  label,
  kind: 'choice',
  choices,
  usual,
})

const words = {
  align: text('forms:style.align', 'Alignment'),
  ground: text('forms:style.ground', 'Background'),
  text: text('forms:style.text', 'Text'),
  edge: text('forms:style.edge', 'Edge'),
  edgeWidth: text('forms:style.edgeWidth', 'Edge width'),
  radius: text('forms:style.radius', 'Corners'),
  shadow: text('forms:style.shadow', 'Shadow'),
  size: text('forms:style.size', 'Text size'),
  weight: text('forms:style.weight', 'Weight'),
}
const places = [
  { value: 'left', label: text('forms:style.left', 'Left') },
  { value: 'center', label: text('forms:style.center', 'Center') },
  { value: 'right', label: text('forms:style.right', 'Right') },
]
const shadows = [
  { value: 'none', label: text('forms:style.none', 'None') },
  { value: 'soft', label: text('forms:style.soft', 'Soft') },
  { value: 'medium', label: text('forms:style.medium', 'Medium') },
  { value: 'strong', label: text('forms:style.strong', 'Strong') },
]
const weights = [
  { value: '400', label: text('forms:style.normal', 'Normal') },
  { value: '500', label: text('forms:style.semi', 'Medium') },
  { value: '700', label: text('forms:style.bold', 'Bold') },
]
const widths = [
  { value: 'small', label: text('forms:style.narrow', 'Narrow') },
  { value: 'medium', label: text('forms:style.medium', 'Medium') },
  { value: 'large', label: text('forms:style.wide', 'Wide') },
  { value: 'full', label: text('forms:style.full', 'Full') },
]
const lines = [
  { value: 'solid', label: text('forms:style.solid', 'Line') },
  { value: 'dashed', label: text('forms:style.dashed', 'Dashes') },
  { value: 'dotted', label: text('forms:style.dotted', 'Dots') },
]

/** All that can be set of the looks of a form. A reset takes what is named in a section away. */
export const styleSections: StyleSection[] = [
  {
    id: 'container',
    title: text('forms:style.container', 'Form'),
    controls: [
      { name: 'fontFamily', label: text('forms:style.font', 'Font'), kind: 'font' },
      color('backgroundColor', words.ground),
      color('textColor', words.text),
      length('baseFontSize', words.size, 32),
      choice('containerWidth', text('forms:style.width', 'Width'), widths),
      choice('containerAlignment', words.align, places, 'center'),
      length('containerPadding', text('forms:style.padding', 'Space inside')),
      length('borderRadius', words.radius, 48),
      color('containerBorderColor', words.edge),
      length('containerBorderWidth', words.edgeWidth, 12),
      choice('containerShadow', words.shadow, shadows),
    ],
  },
  {
    id: 'labels',
    title: text('forms:style.labels', 'Labels'),
    controls: [
      color('labelColor', words.text),
      length('labelFontSize', words.size, 32),
      choice('labelFontWeight', words.weight, weights),
      length('labelSpacing', text('forms:style.labelSpacing', 'Space below'), 32),
      color('requiredColor', text('forms:style.required', 'Required marker')),
      color('helperTextColor', text('forms:style.helper', 'Help')),
      color('errorColor', text('forms:style.error', 'What is wrong')),
      color('linkColor', text('forms:style.link', 'Links')),
    ],
  },
  {
    id: 'fields',
    title: text('forms:style.fields', 'Fields'),
    controls: [
      color('fieldBgColor', words.ground),
      color('fieldTextColor', words.text),
      color('placeholderColor', text('forms:style.placeholder', 'Examples')),
      length('inputFontSize', words.size, 32),
      color('fieldBorderColor', words.edge),
      length('fieldBorderWidth', words.edgeWidth, 8),
      choice('fieldBorderStyle', text('forms:style.edgeStyle', 'Edge style'), lines),
      length('fieldBorderRadius', words.radius, 32),
      color('focusRingColor', text('forms:style.focus', 'Chosen field')),
      length('fieldGap', text('forms:style.gap', 'Space between'), 64),
      length('sectionSpacing', text('forms:style.sectionSpacing', 'Space above and below'), 96),
    ],
  },
  {
    id: 'button',
    title: text('forms:style.button', 'Button'),
    controls: [
      color('buttonTextColor', words.text),
      color('buttonHoverColor', text('forms:style.hover', 'Under the pointer')),
      color('buttonDisabledColor', text('forms:style.disabled', 'While sending')),
      length('buttonBorderRadius', words.radius, 32),
      length('buttonFontSize', words.size, 32),
      choice('buttonFontWeight', words.weight, weights),
    ],
  },
  {
    id: 'wrapper',
    title: text('forms:style.wrapper', 'Around the form'),
    controls: [
      length('wrapperMaxWidth', text('forms:style.maxWidth', 'Widest'), 1600),
      choice('wrapperAlignment', words.align, places, 'center'),
      color('wrapperBorderColor', words.edge),
      length('wrapperBorderWidth', words.edgeWidth, 12),
      length('wrapperBorderRadius', words.radius, 48),
      choice('wrapperShadow', words.shadow, shadows),
    ],
  },
]

type ColorParts = { hex: string; opacity: number }

const hexOf = (channel: number) =>
  Math.min(255, Math.max(0, Math.round(channel)))
    .toString(16)
    .padStart(2, '0')

/** A stored colour as a picker needs it: what is no colour counts as white. */
export function colorParts(value: string): ColorParts {
  const white = { hex: '#ffffff', opacity: 100 }
  if (value === 'transparent') return { ...white, opacity: 0 }
  const channels =
    /^rgba?\(\s*(\d+(?:\.\d+)?)\s*,\s*(\d+(?:\.\d+)?)\s*,\s*(\d+(?:\.\d+)?)\s*(?:,\s*(\d*\.?\d+)\s*)?\)$/.exec(value)
  if (channels) {
    const [, red, green, blue, alpha = '1'] = channels
    return {
      hex: `#${[red, green, blue].map((one) => hexOf(Number(one))).join('')}`,
      opacity: Math.round(Number(alpha) * 100),
    }
  }
  if (/^#[\da-f]{6}$/i.test(value)) return { hex: value, opacity: 100 }
  if (/^#[\da-f]{8}$/i.test(value)) {
    return { hex: value.slice(0, 7), opacity: Math.round((Number.parseInt(value.slice(7), 16) / 255) * 100) }
  }
  return white
}

/** "#33483f", or with the opacity as two more digits. */
export const pickerColor = (value: string): string => {
  const { hex, opacity } = colorParts(value)
  return opacity === 100 ? hex : hex + hexOf((opacity / 100) * 255)
}
