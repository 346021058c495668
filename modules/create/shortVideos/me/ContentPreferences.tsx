import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { FormSection } from '~/shared/ui/FormSection'
import { Select } from '~/shared/ui/Select'
import { showToast } from '~/shared/ui/showToast'
import {
  goals,
  haveWishesChanged,
  scopes,
  storedWishes,
  timeBudgets,
  type Wishes,
} from '~/modules/create/shortVideos/creator'
import { keepCreator, renewProposals, type CreatorProfile } from '~/modules/create/shortVideos/postsData'
import { PlaceFields } from '~/modules/create/shortVideos/start/PlaceFields'
import { Choices } from '~/modules/create/shortVideos/start/Questions'

/** Goals, time and place. Ideas that nobody has touched are renewed after a change. */
export function ContentPreferences({ profile }: { profile: CreatorProfile }) {
  const { t } = useTranslation('glinto')
  const queryClient = useQueryClient()
  const [wishes, setWishes] = useState<Wishes>(profile)
  const change = (changes: Partial<Wishes>) => setWishes({ ...wishes, ...changes })
  const save = useMutation({
    mutationFn: async () => {
      const { location_scope, country, city, goals: aims, available_time } = storedWishes(wishes)
      const stored = { location_scope, country, city, goals: aims, available_time }
      await keepCreator({ ...stored, user_id: profile.user_id })
      const hasChanged = haveWishesChanged(profile, { ...profile, ...stored })
      if (hasChanged) await renewProposals()
      return hasChanged
    },
    meta: { failureTitle: t('prefs.saveFailed', 'Failed to save preferences') },
    onSuccess: async (hasChanged) => {
      showToast({
        title: hasChanged
          ? t('prefs.savedRegenerate', 'Preferences saved! New suggestions will match your changes.')
          : t('prefs.saved', 'Preferences saved!'),
      })
      for (const list of ['glinto-creator', 'glinto-trends', 'glinto-posts'])
        void queryClient.invalidateQueries({ queryKey: [list] })
    },
  })
  const toggle = (value: string) =>
    change({
      goals: wishes.goals.includes(value) ? wishes.goals.filter((goal) => goal !== value) : [...wishes.goals, value],
    })
  return (
    <form
      onSubmit={(event) => {
        event.preventDefault()
        save.mutate()
      }}
    >
      <FormSection
        columns={1}
        title={t('prefs.goals', 'Goals')}
        text={t('prefs.goalsText', 'The first one you choose counts most')}
      >
        <Choices options={goals} chosen={wishes.goals} onToggle={toggle} />
      </FormSection>
      <FormSection title={t('prefs.time', 'Time and reach')}>
        <Select
          label={t('prefs.timeBudget', 'Time for posts')}
          options={timeBudgets.map(({ value, label }) => ({ value, label: t(label.key, label.english) }))}
          value={wishes.available_time}
          onChange={(available_time) => change({ available_time })}
        />
        <Select
          label={t('prefs.scope', 'Who should see them')}
          options={scopes.map(({ value, label }) => ({ value, label: t(label.key, label.english) }))}
          value={wishes.location_scope}
          onChange={(location_scope) => change({ location_scope })}
        />
      </FormSection>
      <FormSection columns={1} title={t('prefs.place', 'Place')}>
        <PlaceFields wishes={wishes} onChange={change} />
      </FormSection>
      <Button type="submit" variant="primary" loading={save.isPending}>
        {t('saveChanges', 'Save changes')}
      </Button>
    </form>
  )
}
