import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { Profile } from '~/packages/core/people/profilesData'
import { useOmnarProfileUpdate } from '~/packages/core/people/useOmnarProfileUpdate'
import { FormSection } from '~/shared/ui/FormSection'
import { Select } from '~/shared/ui/Select'

const daysIn = (month: number) => new Date(2024, month, 0).getDate()

/** Day and month, for those who like colleagues to know. Saved once both are there. */
export function BirthdayFields({ profile }: { profile: Profile }) {
  const { t, i18n } = useTranslation('ui-settings')
  const update = useOmnarProfileUpdate()
  const [month, setMonth] = useState(profile.birth_month ?? 0)
  const [day, setDay] = useState(profile.birth_day ?? 0)
  const monthName = new Intl.DateTimeFormat(i18n.language, { month: 'long' })
  const none = { value: '0', label: t('profile.notTold', 'Not given') }
  const numbers = (count: number) => Array.from({ length: count }, (_, before) => before + 1)

  const choose = (nextMonth: number, nextDay: number) => {
    // The 31st is no day of April.
    const shown = nextMonth ? Math.min(nextDay, daysIn(nextMonth)) : nextDay
    setMonth(nextMonth)
    setDay(shown)
    if (nextMonth && shown) update.mutate({ birth_month: nextMonth, birth_day: shown })
    else if (profile.birth_month) update.mutate({ birth_month: null, birth_day: null })
  }
  return (
    <FormSection
      title={t('profile.birthday', 'Birthday')}
      text={t('profile.birthdayHelp', 'It shows in the calendars of your colleagues, without a year')}
    >
      <Select
        label={t('profile.birthMonth', 'Month')}
        options={[
          none,
          ...numbers(12).map((one) => ({ value: String(one), label: monthName.format(new Date(2024, one - 1, 1)) })),
        ]}
        value={String(month)}
        onChange={(value) => choose(Number(value), day)}
      />
      <Select
        label={t('profile.birthDay', 'Day')}
        options={[
          none,
          ...numbers(month ? daysIn(month) : 31).map((one) => ({ value: String(one), label: String(one) })),
        ]}
        value={String(day)}
        onChange={(value) => choose(month, Number(value))}
      />
    </FormSection>
  )
}
