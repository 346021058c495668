import { useMutation } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { useSearchParams } from 'react-router'
import type { Profile } from '~/packages/core/people/profilesData'
import { LanguageChoice } from '~/shared/languages/LanguageChoice'
import { FormSection } from '~/shared/ui/FormSection'
import { Page } from '~/shared/ui/Page'
import { QueryView } from '~/shared/ui/QueryView'
import { SaveBar } from '~/shared/ui/SaveBar'
import { TextField } from '~/shared/ui/TextField'
import { PhotoField } from './PhotoField'
import { saveWords, type ProfileWords } from './profileChanges'
import { linkNames, wrongLinks } from './profileLinks'
import { useOwnProfile, useProfileRefresh } from './useOwnProfile'

/** How colleagues see the person, and the language in which the person sees everything. */
export function ProfileScreen() {
  const { t } = useTranslation('ui-settings')
  const profile = useOwnProfile()
  return (
    <Page title={t('profile.title', 'Profile')} width="form">
      <QueryView query={profile} errorTitle={t('profile.failed', 'Your profile could not be loaded')}>
        {(own) => own && <ProfileForm profile={own} />}
      </QueryView>
      <FormSection title={t('profile.language', 'Language')} text={t('profile.languageText', 'Kept in this browser')}>
        <LanguageChoice />
      </FormSection>
    </Page>
  )
}

function ProfileForm({ profile }: { profile: Profile }) {
  const { t } = useTranslation('ui-settings')
  const refresh = useProfileRefresh()
  const [typed, setTyped] = useState<Partial<ProfileWords>>({})
  const words = { ...profile, ...typed }
  const save = useMutation({
    mutationFn: () => saveWords(profile.user_id, typed),
    meta: { failureTitle: t('profile.notSaved', 'Your profile could not be saved') },
    onSuccess: async () => {
      await refresh()
      setTyped({})
    },
  })
  const [search] = useSearchParams()
  const [isChecked, setChecked] = useState(false)
  const wrong = wrongLinks(words, profile)
  const names = ['display_name', 'job_title', 'phone', ...linkNames] as const
  const isChanged = names.some((name) => (words[name] ?? '') !== (profile[name] ?? ''))
  const field = (name: (typeof names)[number]) => ({
    value: words[name] ?? '',
    autoFocus: search.get('field') === name,
    onChange: (value: string) => setTyped((now) => ({ ...now, [name]: value })),
  })
  const isNameless = !words.display_name?.trim()
  const submit = () => {
    setChecked(true)
    if (!isNameless && wrong.length === 0) save.mutate()
  }
  const linkLabels = {
    website_url: t('profile.website', 'Website'),
    meeting_link: t('profile.meetingLink', 'Meeting link'),
    linkedin_url: 'LinkedIn',
    twitter_url: 'Twitter',
    instagram_url: 'Instagram',
    facebook_url: 'Facebook',
  }
  return (
    <form action={submit}>
      <FormSection title={t('profile.you', 'You')} text={t('profile.youText', 'This is how your colleagues see you')}>
        <PhotoField profile={profile} />
        <TextField
          label={t('profile.name', 'Name')}
          autoComplete="name"
          required
          problem={isNameless ? t('profile.nameMissing', 'Your colleagues need a name to know you by') : undefined}
          {...field('display_name')}
        />
        <TextField label={t('profile.job', 'Job title')} autoComplete="organization-title" {...field('job_title')} />
        <TextField label={t('profile.phone', 'Phone')} type="tel" autoComplete="tel" {...field('phone')} />
      </FormSection>
      <FormSection title={t('profile.links', 'Links')} text={t('profile.linksText', 'Where else people find you')}>
        {linkNames.map((name) => (
          <TextField
            key={name}
            label={linkLabels[name]}
            inputMode="url"
            problem={
              isChecked && wrong.includes(name)
                ? t('profile.urlValidationError', 'Enter a web address, such as https://example.com')
                : undefined
            }
            {...field(name)}
          />
        ))}
      </FormSection>
      <SaveBar isChanged={isChanged} loading={save.isPending} onDiscard={() => setTyped({})} />
    </form>
  )
}
