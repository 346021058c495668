import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'
import type { LeaveFacts } from './useLeaveFacts'

type Props = { facts: LeaveFacts; isOther: boolean }

/** What chosen days mean, below their fields. */
export function LeaveFactLines({ facts: { days, left, needsCertificate, lateBy }, isOther }: Props) {
  const { t, i18n } = useTranslation('leave')
  const numbers = { left: left?.toLocaleString(i18n.language), days: days.toLocaleString(i18n.language) }
  const isTooMuch = left !== undefined && days > left
  const balance = isOther
    ? isTooMuch
      ? t('tooFewOther', 'By then they will have {{left}} days of this kind. This takes {{days}}', numbers)
      : t('byThenOther', 'By then they will have {{left}} days of this kind', numbers)
    : isTooMuch
      ? t('tooFew', 'By then you will have {{left}} days of this kind. You are asking for {{days}}', numbers)
      : t('byThen', 'By then you will have {{left}} days of this kind', numbers)
  return (
    <>
      <p className="tnum">
        {t('length', {
          defaultValue_one: '{{days}} working day',
          defaultValue_other: '{{days}} working days',
          count: days,
          days: numbers.days,
        })}
      </p>
      {left !== undefined && <p className={classes('tnum', isTooMuch && 'text-amber-text')}>{balance}</p>}
      {lateBy && !isOther && (
        <p className="text-amber-text">
          {t('late', 'This kind of leave is usually requested {{count}} days ahead', {
            count: lateBy,
            defaultValue_one: 'This kind of leave is usually requested {{count}} day ahead',
          })}
        </p>
      )}
      {needsCertificate && (
        <p>{t('certificate.wanted', 'A medical certificate is needed. Add it to the request once you have it')}</p>
      )}
    </>
  )
}
