import { useTranslation } from '~/packages/core/languages/useTranslation'
import { FormSection } from '~/shared/ui/FormSection'
import { TextField } from '~/shared/ui/TextField'
import { linkNames, type LinkName } from './profileLinks'
import type { ProfileForm } from './useProfileForm'

export function LinkFields({ form, asked }: { form: ProfileForm; asked: string | null }) {
  const { t } = useTranslation('ui-settings')
  const labels: Record<LinkName, string> = {
    website_url: t('profile.website', 'Website'),
    meeting_link: t('profile.meetingLink', 'Meeting link'),
    linkedin_url: 'LinkedIn',
    twitter_url: 'Twitter',
    instagram_url: 'Instagram',
    facebook_url: 'Facebook',
  }
  return (
    <FormSection title={t('profile.links', 'Links')} text={t('profile.linksText', 'Where else people find you')}>
      {linkNames.map((name) => (
        <TextField key={name} label={labels[name]} inputMode="url" autoFocus={asked === name} {...form.field(name)} />
      ))}
    </FormSection>
  )
}
