import { useMutation, useQueryClient } from '@tanstack/react-query'
import { Upload } from 'lucide-react'
import { useRef, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { useUserId } from '~/packages/core/identity/useUserId'
import { profileQuery, type Profile } from '~/packages/core/people/profilesData'
import { LanguageChoice } from '~/shared/languages/LanguageChoice'
import { Avatar } from '~/shared/ui/Avatar'
import { Button } from '~/shared/ui/Button'
import { FormSection } from '~/shared/ui/FormSection'
import { Page } from '~/shared/ui/Page'
import { QueryView } from '~/shared/ui/QueryView'
import { SaveBar } from '~/shared/ui/SaveBar'
import { TextField } from '~/shared/ui/TextField'
import { savePhoto, saveWords, type ProfileWords } from './profileChanges'
import { useOwnProfile } from './useOwnProfile'

/** How colleagues see the person, and the language in which the person sees everything. */
export function ProfileScreen() {
  const { t } = useTranslation('settings')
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

function useRefreshedProfile() {
  const queryClient = useQueryClient()
  const userId = useUserId()
  return () =>
    Promise.all([
      queryClient.invalidateQueries({ queryKey: profileQuery(userId).queryKey }),
      // The account menu and the lists of colleagues show name and photo too.
      ...['omnar-context', 'workspaces', 'workspace-members', 'setup-progress'].map((name) =>
        queryClient.invalidateQueries({ queryKey: [name] }),
      ),
    ])
}

function ProfileForm({ profile }: { profile: Profile }) {
  const { t } = useTranslation('settings')
  const refresh = useRefreshedProfile()
  const [typed, setTyped] = useState<Partial<ProfileWords>>({})
  const words = { ...profile, ...typed }
  const save = useMutation({
    mutationFn: () => saveWords(profile.user_id, words),
    meta: { failureTitle: t('profile.notSaved', 'Your profile could not be saved') },
    onSuccess: async () => {
      await refresh()
      setTyped({})
    },
  })
  const names = ['display_name', 'job_title', 'phone'] as const
  const isChanged = names.some((name) => (words[name] ?? '') !== (profile[name] ?? ''))
  const field = (name: (typeof names)[number]) => ({
    value: words[name] ?? '',
    onChange: (value: string) => setTyped((now) => ({ ...now, [name]: value })),
  })
  const isNameless = !words.display_name?.trim()
  const submit = () => {
    if (!isNameless) save.mutate()
  }
  return (
    <form action={submit}>
      <FormSection title={t('profile.you', 'You')} text={t('profile.youText', 'This is how your colleagues see you')}>
        <PhotoField profile={profile} />
        <TextField
          label={t('profile.name', 'Name')}
          autoComplete="name"
          required
          problem={isNameless ? t('profile.nameMissing', 'Colleagues know you by your name') : undefined}
          {...field('display_name')}
        />
        <TextField label={t('profile.job', 'Job title')} autoComplete="organization-title" {...field('job_title')} />
        <TextField label={t('profile.phone', 'Phone')} type="tel" autoComplete="tel" {...field('phone')} />
      </FormSection>
      <SaveBar isChanged={isChanged} loading={save.isPending} onDiscard={() => setTyped({})} />
    </form>
  )
}

function PhotoField({ profile }: { profile: Profile }) {
  const { t } = useTranslation('settings')
  const refresh = useRefreshedProfile()
  const field = useRef<HTMLInputElement>(null)
  const change = useMutation({
    mutationFn: (photo: File | null) => savePhoto(profile.user_id, photo, profile.avatar_url),
    meta: { failureTitle: t('profile.photoFailed', 'The photo could not be changed') },
    onSuccess: refresh,
  })
  return (
    <div className="flex items-center gap-4 sm:col-span-2">
      <Avatar name={profile.display_name ?? ''} url={profile.avatar_url} size={80} />
      <Button icon={Upload} loading={change.isPending} onClick={() => field.current?.click()}>
        {t('profile.photo', 'Choose a photo')}
      </Button>
      {profile.avatar_url && (
        <Button variant="ghost" disabled={change.isPending} onClick={() => change.mutate(null)}>
          {t('profile.removePhoto', 'Remove')}
        </Button>
      )}
      <input
        ref={field}
        type="file"
        accept="image/*"
        hidden
        onChange={(event) => {
          const [photo] = event.target.files ?? []
          if (photo) change.mutate(photo)
          event.target.value = ''
        }}
      />
    </div>
  )
}
