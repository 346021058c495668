import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { AutoConfig } from '~/shared/signatures/signatures'
import { Checkbox } from '~/shared/ui/Checkbox'

type Props = { value: AutoConfig; onChange: (value: AutoConfig) => void }

/** What of the profile a signature shows below the name. */
export function ProfileLines({ value, onChange }: Props) {
  const { t } = useTranslation('ui-settings')
  const lines: Record<keyof AutoConfig, string> = {
    photo: t('signatures.photo', 'Photo'),
    job_title: t('signatures.jobTitle', 'Job title'),
    company: t('signatures.company', 'Company'),
    address: t('signatures.address', 'Address'),
    phone: t('signatures.phone', 'Phone'),
    email: t('signatures.email', 'Email address'),
    website: t('signatures.website', 'Website'),
    meeting_link: t('signatures.meeting', 'Link for meetings'),
    linkedin_url: 'LinkedIn',
  }
  return (
    <fieldset>
      <legend className="mb-2 text-sm font-medium">{t('signatures.shows', 'Shows')}</legend>
      <div className="grid gap-2.5 sm:grid-cols-2">
        {Object.entries(lines).map(([name, label]) => (
          <Checkbox
            key={name}
            label={label}
            value={value[name as keyof AutoConfig]}
            onChange={(isShown) => onChange({ ...value, [name]: isShown })}
          />
        ))}
      </div>
    </fieldset>
  )
}
