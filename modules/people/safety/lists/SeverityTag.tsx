/*
 * Turns a severity or priority key into a coloured, translated tag, and renders nothing for a key
 * that severities doesn't know.
 */
import { severities, severityTones } from '~/modules/people/safety/safety'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Tag } from '~/shared/ui/Tag'

/** How bad something is, or how much it presses. */
export function SeverityTag({ severity }: { severity: string }) {
  const { t } = useTranslation('safety')
  const known = severities[severity]
  if (!known) return null
  return <Tag color={severityTones[severity as keyof typeof severityTones]}>{t(known.key, known.english)}</Tag>
}
