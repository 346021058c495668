import type { Asking } from '~/backend/server/backend'
import { Problem } from './problem'

/** What the client asks for beside the request itself. */
export type Preferences = {
  /** Changed rows come back only when asked for, read ones unless refused. */
  returns?: 'rows' | 'nothing'
  count?: 'exact' | 'planned' | 'estimated'
  fillsDefaults: boolean
  /** Which of two rows with the same key stays. */
  duplicates?: 'sent' | 'stored'
  maxAffected?: number
  isSingle: boolean
  dropsNulls: boolean
}

const known =
  /^(?:return=(?:representation|minimal|headers-only)|count=(?:exact|planned|estimated)|missing=(?:default|null)|resolution=(?:merge|ignore)-duplicates|handling=(?:strict|lenient)|max-affected=\d+|tx=(?:commit|rollback)|timezone=\S+)$/

export function readPreferences(headers: Asking['headers']): Preferences {
  const words = (headers.get('prefer') ?? '').split(',').map((word) => word.trim())
  const isStrict = words.includes('handling=strict')
  const unknown = words.filter((word) => word && !known.test(word))
  if (isStrict && unknown.length > 0) {
    throw new Problem(400, 'PGRST122', 'Invalid preferences given with handling=strict', {
      details: `Invalid preferences: ${unknown.join(', ')}`,
    })
  }
  const valueOf = (name: string) => words.find((word) => word.startsWith(`${name}=`))?.slice(name.length + 1)
  const accept = headers.get('accept') ?? ''
  if (/csv|geo\+json|vnd\.pgrst\.plan/.test(accept)) {
    throw new Problem(406, 'PGRST107', `None of these media types are available: ${accept}`)
  }
  const returned = valueOf('return')
  const count = valueOf('count')
  const duplicates = valueOf('resolution')
  const maxAffected = valueOf('max-affected')
  return {
    returns: returned ? (returned === 'representation' ? 'rows' : 'nothing') : undefined,
    count: count === 'exact' || count === 'planned' || count === 'estimated' ? count : undefined,
    fillsDefaults: valueOf('missing') === 'default',
    duplicates: duplicates ? (duplicates === 'merge-duplicates' ? 'sent' : 'stored') : undefined,
    maxAffected: isStrict && maxAffected ? Number(maxAffected) : undefined,
    isSingle: accept.includes('vnd.pgrst.object'),
    dropsNulls: accept.includes('nulls=stripped'),
  }
}
