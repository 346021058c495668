/*
 * Maps the result of a logged action to the icon, label and tone of a badge, matching the
 * lower-case words exactly.
 */
import { CircleCheck, CircleX, ShieldX, type LucideIcon } from 'lucide-react'
import type { Translate } from '~/packages/core/translations'
import type { Tone } from '~/shared/ui/tones'

/** How something ended, as it is shown. */
export function auditResultBadge(result: string, t: Translate): { icon: LucideIcon; label: string; tone: Tone } {
  switch (result) {
    case 'success':
      return { icon: CircleCheck, label: t('audit:result.success', 'Successful'), tone: 'green' }
    case 'denied':
      return { icon: ShieldX, label: t('audit:result.denied', 'Access Denied'), tone: 'red' }
    case 'failed':
      return { icon: CircleX, label: t('audit:result.failed', 'Failed'), tone: 'red' }
    // An unknown result is shown as its own untranslated text, and the neutral tone keeps it apart
    // from a real success with the same icon.
    default:
      return { icon: CircleCheck, label: result, tone: 'neutral' }
  }
}
