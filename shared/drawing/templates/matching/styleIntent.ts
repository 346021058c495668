import { plainWords } from './requestWords'
import { type StylePreset, stylePresets } from './stylePresets'
import { firstFamily, type TemplateSignature } from './templateSignature'

/** The look that a wish asks for. */
export type StyleIntent = {
  descriptors: string[]
  matchedPreset?: StylePreset
  matchedSignatures: TemplateSignature[]
  /** What it is to look like, by name. */
  likeReference: string | null
  confidence: number
}

/** "like our Spring market", "in the style of the Havn menu"; never "I would like a poster". */
const reference =
  /(?<!\b(?:would|i['’]?d|we['’]?d|you) )\b(?:like|similar to|in the style of|inspired by|based on|same look as|i stilen til|som(?= v(?:år|årt|åre) )) (?!(?:a|an|to|this|that|it|en|et)\b)(?:(?:our|the|my|vår|vårt|våre) )?["'“‘]?(\p{L}[^"“”‘’,.;\n]{1,60}?)["'”’]?(?=\s*(?:[,.;]|$|\n)|\s+(?:but|with|template|and|for|men|med|og|for)\b)/iu

/** What the colours of a template can say. */
export const toneWords = ['dark', 'light', 'warm', 'green', 'cool']
const styleWords = new Set([...stylePresets.flatMap(({ tone }) => tone.split(', ')), ...toneWords])

/** Those of the style words that it names most of. */
function presetFor(descriptors: string[]): StylePreset | undefined {
  const hits = ({ tone }: StylePreset) => tone.split(', ').filter((word) => descriptors.includes(word)).length
  const best = stylePresets.reduce((one, other) => (hits(other) > hits(one) ? other : one))
  return hits(best) > 0 ? best : undefined
}

export function detectStyleIntent(request: string, signatures: TemplateSignature[]): StyleIntent | null {
  if (!request.trim()) return null
  const likeReference = reference.exec(request)?.[1]?.replaceAll(/["']/g, '').trim() || null
  const descriptors = [...new Set(plainWords(request).split(' '))].filter((word) => styleWords.has(word))
  const matchedPreset = presetFor(descriptors)
  const wanted = likeReference?.toLowerCase()
  const named = wanted
    ? signatures.filter(
        ({ id, name, tags }) =>
          id === likeReference || [name, ...tags].some((word) => word.toLowerCase().includes(wanted)),
      )
    : []
  const alike = signatures.filter(({ toneDescriptors }) => toneDescriptors.some((tone) => descriptors.includes(tone)))
  const matchedSignatures = named.length > 0 ? named.slice(0, 3) : alike.slice(0, 2)
  if (!likeReference && descriptors.length === 0 && matchedSignatures.length === 0) return null
  const confidence =
    (likeReference ? 0.4 : 0) +
    (matchedPreset ? 0.3 : 0) +
    (matchedSignatures.length > 0 ? 0.3 : 0) +
    (descriptors.length > 0 ? 0.1 : 0)
  return { descriptors, matchedPreset, matchedSignatures, likeReference, confidence: Math.min(1, confidence) }
}

function presetLines(preset: StylePreset): string[] {
  return [
    '',
    `Best matching style preset: ${preset.name}`,
    `  Primary color: ${preset.primaryColor}`,
    `  Secondary: ${preset.secondaryColor}`,
    `  Accent: ${preset.accentColor}`,
    `  Heading font: ${firstFamily(preset.headingFont)}`,
    `  Body font: ${firstFamily(preset.fontFamily)}`,
    `  Tone: ${preset.tone}`,
    '  ↑ Use these as your design foundation. Brand colors override if provided.',
  ]
}

/** The same as an instruction for whoever designs. */
export function buildStyleGuidance(intent: StyleIntent): string {
  const { descriptors, matchedPreset, matchedSignatures, likeReference } = intent
  return [
    '## STYLE GUIDANCE FOR THIS REQUEST',
    ...(likeReference ? [`The user wants a design in the style of "${likeReference}".`] : []),
    ...(descriptors.length > 0 ? [`Style descriptors detected: ${descriptors.join(', ')}.`] : []),
    ...(matchedPreset ? presetLines(matchedPreset) : []),
    ...(matchedSignatures.length > 0 ? ['', 'Workspace templates matching this style:'] : []),
    ...matchedSignatures.flatMap(({ name, dimensions, colors, fonts, layoutHint }) => [
      `  "${name}" (${dimensions})`,
      ...(colors.length > 0 ? [`    Colors: ${colors.join(', ')}`] : []),
      ...(fonts.length > 0 ? [`    Fonts: ${fonts.join(', ')}`] : []),
      `    Layout: ${layoutHint}`,
    ]),
    ...(matchedSignatures.length > 0
      ? ['  ↑ Mirror the color palette, typography, and layout pattern from above.']
      : []),
  ].join('\n')
}
