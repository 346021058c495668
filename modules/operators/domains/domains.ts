import { Ban, Check, CircleAlert, Clock, LoaderCircle, X, type LucideIcon } from 'lucide-react'
import type { Tone } from '~/shared/ui/tones'

/** For the registrar: "halden.co.uk" is split before its last label. Undefined for what is no domain. */
export function splitDomain(typed: string): { sld: string; tld: string } | undefined {
  const labels = typed.trim().toLowerCase().split('.')
  if (labels.length < 2 || labels.includes('')) return undefined
  return { sld: labels.slice(0, -1).join('.'), tld: labels.at(-1) ?? '' }
}

export const domainLooks: Record<string, { tone: Tone; icon: LucideIcon } | undefined> = {
  active: { tone: 'green', icon: Check },
  pending: { tone: 'amber', icon: Clock },
  processing: { tone: 'blue', icon: LoaderCircle },
  expired: { tone: 'red', icon: CircleAlert },
  failed: { tone: 'red', icon: X },
  cancelled: { tone: 'neutral', icon: Ban },
}
