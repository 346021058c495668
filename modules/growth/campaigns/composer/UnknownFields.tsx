import { useMemo } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { checkMail } from '~/packages/core/marketing/checkMail'

type Props = { subject?: string; html?: string }

/** Names what looks like a field of the reader and is none, where there is something like that. */
export function UnknownFields({ subject, html }: Props) {
  const { t, i18n } = useTranslation('marketing')
  const { unknown } = useMemo(() => checkMail({ subject, html }), [subject, html])
  if (unknown.length === 0) return null
  return (
    <p role="alert" className="mt-1 text-xs text-red-text">
      {t('fields.unknown', {
        defaultValue_one: '{{names}} isn’t a known field. Readers would see it as it stands.',
        defaultValue_other: '{{names}} aren’t known fields. Readers would see them as they stand.',
        count: unknown.length,
        names: new Intl.ListFormat(i18n.language).format(unknown),
      })}
    </p>
  )
}
