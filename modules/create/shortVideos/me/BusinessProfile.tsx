import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { languageOptions } from '~/packages/core/languages/languageOptions'
import type { Profile } from '~/packages/core/people/profilesData'
import { useOmnarProfileUpdate } from '~/packages/core/people/useOmnarProfileUpdate'
import { PhotoField } from '~/shared/people/photo/PhotoField'
import { useForm, writtenValues } from '~/shared/records/useForm'
import { Button } from '~/shared/ui/Button'
import { FormSection } from '~/shared/ui/FormSection'
import { MultiSelect } from '~/shared/ui/MultiSelect'
import { showToast } from '~/shared/ui/showToast'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import { haveWishesChanged, industries } from '~/modules/create/shortVideos/creator'
import { keepCreator, renewProposals, type CreatorProfile } from '~/modules/create/shortVideos/postsData'
import { Choices } from '~/modules/create/shortVideos/start/Questions'

type Props = {
  creator: CreatorProfile
  profile: Profile
  /** The field that somebody came to fill in. */
  asked: string | null
}

/** Who makes the posts. Name and website are those of the whole product. */
export function BusinessProfile({ creator, profile, asked }: Props) {
  const { t, i18n } = useTranslation('glinto')
  const queryClient = useQueryClient()
  const update = useOmnarProfileUpdate()
  const { values, change, field } = useForm(() => ({
    display_name: profile.display_name ?? '',
    website_url: profile.website_url ?? '',
    business_name: creator.business_name ?? '',
    job_title: creator.job_title ?? '',
    role_description: creator.role_description ?? '',
    bio: creator.bio ?? '',
    industry: creator.industry,
    languages: creator.languages,
  }))
  const save = useMutation({
    mutationFn: async () => {
      const { display_name, website_url, ...own } = writtenValues(values)
      await keepCreator({ ...own, user_id: creator.user_id })
      const name = display_name || profile.display_name
      if (name !== profile.display_name || website_url !== profile.website_url)
        await update.mutateAsync({ display_name: name, website_url })
      const hasChanged = haveWishesChanged(creator, { ...creator, industry: own.industry })
      if (hasChanged) await renewProposals()
      return hasChanged
    },
    meta: { failureTitle: t('saveFailed', 'Failed to save profile') },
    onSuccess: (hasChanged) => {
      showToast({
        title: t('saved', 'Profile saved!'),
        text: hasChanged
          ? t('refreshingContentForYourNewPreferences', 'Refreshing content for your new preferences...')
          : undefined,
      })
      for (const list of ['glinto-creator', 'glinto-posts', 'profile'])
        void queryClient.invalidateQueries({ queryKey: [list] })
    },
  })
  const toggle = (value: string) =>
    change({
      industry: values.industry.includes(value)
        ? values.industry.filter((one) => one !== value)
        : [...values.industry, value].slice(-2),
    })
  return (
    <form
      onSubmit={(event) => {
        event.preventDefault()
        save.mutate()
      }}
    >
      <FormSection title={t('title', 'My Profile')}>
        <PhotoField profile={profile} isAsked={false} />
        <TextField
          {...field('display_name')}
          label={t('yourName', 'Your Name')}
          placeholder={t('yourNamePlaceholder', 'Your name (shown in app)')}
          maxLength={120}
        />
        <TextField
          {...field('business_name')}
          autoFocus={asked === 'business_name'}
          label={t('brandName', 'Brand Name')}
          help={t('brandNameDesc', 'Business, personal brand, or creator name')}
          placeholder={t('brandNamePlaceholder', 'Your business or brand name')}
          maxLength={200}
        />
        <TextField {...field('website_url')} label={t('website', 'Website')} type="url" maxLength={500} />
        <MultiSelect
          label={t('languages', 'Languages')}
          options={languageOptions(i18n.language)}
          value={values.languages}
          onChange={(languages) => change({ languages })}
        />
      </FormSection>
      <FormSection
        columns={1}
        title={t('aboutYou', 'About You')}
        text={t('aboutYouDesc', 'This helps us personalize content to your expertise')}
      >
        <TextField
          {...field('job_title')}
          autoFocus={asked === 'job_title'}
          label={t('jobTitle', 'Job title')}
          placeholder={t('jobTitlePlaceholder', 'Your job title (e.g., Real Estate Agent, Coach)')}
          maxLength={200}
        />
        <TextField
          {...field('role_description')}
          autoFocus={asked === 'role_description'}
          label={t('role', 'What you do')}
          placeholder={t('rolePlaceholder', 'What you do (e.g., help first-time buyers)')}
          maxLength={500}
        />
        <Textarea
          {...field('bio')}
          autoFocus={asked === 'bio'}
          label={t('bio', 'Bio')}
          placeholder={t('bioPlaceholder', 'A short bio about you and your expertise...')}
          maxLength={2000}
        />
      </FormSection>
      <FormSection columns={1} title={t('industries', 'Industries')} text={t('selectUpTo2', 'Select up to 2')}>
        <Choices options={industries} chosen={values.industry} onToggle={toggle} autoFocus={asked === 'industry'} />
      </FormSection>
      <Button type="submit" variant="primary" loading={save.isPending}>
        {t('saveChanges', 'Save changes')}
      </Button>
    </form>
  )
}
