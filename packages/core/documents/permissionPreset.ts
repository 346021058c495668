/** How a template holds the documents that begin from it: to the look of the brand, or not at all. */
export type PermissionPreset = {
  /** "tight" fixes what the brand says, "loose" only begins with it. */
  preset: 'tight' | 'loose' | 'custom' | 'unrestricted'
  /** What may be changed in a document; everything that is not false. */
  atoms: Record<string, boolean>
}

export const lookAtoms = ['font', 'size', 'color'] as const
export type LookAtom = (typeof lookAtoms)[number]

const all = (value: boolean) => Object.fromEntries(lookAtoms.map((atom) => [atom, value]))
const fixed = { tight: all(false), loose: all(true) }

/** What is stored of the rules of a template, as rules that hold. */
export function parsePermissionPreset(stored: unknown): PermissionPreset {
  const { preset, atoms }: { preset?: unknown; atoms?: unknown } = Object(stored)
  if (preset === 'tight' || preset === 'loose') return { preset, atoms: { ...fixed[preset] } }
  return { preset: preset === 'custom' ? 'custom' : 'unrestricted', atoms: { ...Object(atoms) } }
}

/** What of the look a document may not change. */
export const fixedLooks = ({ preset, atoms }: PermissionPreset): LookAtom[] =>
  preset === 'unrestricted' ? [] : lookAtoms.filter((atom) => atoms[atom] === false)
