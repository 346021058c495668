/**
 * Gives write-good types; offset is a length counted from index.
 */
declare module 'write-good' {
  type Finding = { index: number; offset: number; reason: string }
  export default function lint(text: string, checks: Record<string, boolean>): Finding[]
}
