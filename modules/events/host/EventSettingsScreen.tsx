import { useQuery } from '@tanstack/react-query'
import { BookOpen, CircleHelp, type LucideIcon, ScanFace, Swords, Trophy, Video, Vote } from 'lucide-react'
import { useNavigate, useParams } from 'react-router'
import { type EventFeature, eventFeatures, type SlideshowConfig } from '~/packages/core/events/socialEvents'
import { ViewersOnly } from '~/modules/events/services/ViewersOnly'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useForm } from '~/shared/records/useForm'
import { BackToList } from '~/shared/ui/BackToList'
import { Button } from '~/shared/ui/Button'
import { FormSection } from '~/shared/ui/FormSection'
import { NumberField } from '~/shared/ui/NumberField'
import { Page } from '~/shared/ui/Page'
import { QueryView } from '~/shared/ui/QueryView'
import { Select } from '~/shared/ui/Select'
import { LeaveQuestion } from '~/shared/ui/LeaveQuestion'
import { changesOf } from '~/shared/records/changesOf'
import { showToast } from '~/shared/ui/showToast'
import { BasicFields, GoalFields, GuestFields } from './EventFields'
import { detailsOf, featuresForGoals, valuesOfEvent } from './eventForm'
import type { SocialEvent } from './events'
import { eventQuery, useEventChanges } from './eventsData'
import { useFeatureWords } from './eventWords'
import { FeatureToggleRow } from './FeatureToggleRow'

const icons: Record<EventFeature, LucideIcon> = {
  polls: Vote,
  qa: CircleHelp,
  recording: Video,
  photo_booth: ScanFace,
  photo_battles: Swords,
  guestbook: BookOpen,
  leaderboard: Trophy,
}

/** Changes an event, also while guests are there: their pages follow. */
export function EventSettingsScreen() {
  const { t } = useTranslation('social')
  const { eventId = '' } = useParams()
  const { canAccess } = useModuleAccess()
  const query = useQuery(eventQuery('id', eventId))
  const title = t('settingsTitle', 'Event settings')
  if (!canAccess('create', 'contribute')) return <ViewersOnly title={title} />
  return (
    <Page title={title} path={<BackToList href="/create/social/events" />} width="form">
      <QueryView query={query} errorTitle={t('notLoaded', 'The event could not be loaded')}>
        {(event) => event && <SettingsForm key={event.id} event={event} />}
      </QueryView>
    </Page>
  )
}

function SettingsForm({ event }: { event: SocialEvent }) {
  const { t } = useTranslation('social')
  const navigate = useNavigate()
  const words = useFeatureWords()
  const { save } = useEventChanges()
  const form = useForm(valuesOfEvent(event), ({ name }) => ({
    name: !name.trim() && t('eventNameIsRequired', 'Event name is required'),
  }))
  const more = useForm({ features: event.features, slideshow: event.slideshow_config })
  const { features, slideshow } = more.values
  const changeSlideshow = (changes: SlideshowConfig) => more.change({ slideshow: { ...slideshow, ...changes } })
  const columnsOf = (about: typeof form.values, { features: shown, slideshow: screen }: typeof more.values) => ({
    ...detailsOf(about),
    features: shown,
    slideshow_config: screen,
  })
  const store = () => {
    if (!form.check()) return
    // What a colleague has changed meanwhile stays.
    const changes = changesOf(columnsOf(form.values, more.values), columnsOf(form.first, more.first))
    const leave = () => void navigate('/create/social/events')
    if (Object.keys(changes).length === 0) return leave()
    save.mutate(
      { id: event.id, ...changes },
      {
        onSuccess: () => {
          showToast({ title: t('eventUpdated', 'Event updated!') })
          leave()
        },
      },
    )
  }
  return (
    <form action={store}>
      <LeaveQuestion isChanged={form.isChanged() || more.isChanged()} isSaving={save.isPending || save.isSuccess} />
      <FormSection title={t('about', 'The event')}>
        <BasicFields form={form} />
      </FormSection>
      <GoalFields
        form={form}
        // What it needs shows among the features below, and can be switched off again.
        onChoose={(goal) => more.change({ features: { ...features, ...featuresForGoals([goal]) } })}
      />
      <FormSection
        columns={1}
        title={t('features.title', 'Features')}
        text={t('features.text', 'Each is part of the page for guests.')}
      >
        <div>
          {eventFeatures.map((feature) => (
            <FeatureToggleRow
              key={feature}
              icon={icons[feature]}
              {...words[feature]}
              checked={features[feature] ?? false}
              onChange={(isOn) => more.change({ features: { ...features, [feature]: isOn } })}
            />
          ))}
        </div>
      </FormSection>
      <FormSection title={t('bigScreen', 'Big screen')}>
        <Select
          label={t('slideshow.order', 'Order of the photos')}
          options={[
            { value: 'newest', label: t('slideshow.newest', 'Newest first') },
            { value: 'oldest', label: t('slideshow.oldest', 'Oldest first') },
            { value: 'shuffled', label: t('slideshow.shuffled', 'Shuffled') },
          ]}
          value={slideshow.order ?? 'newest'}
          onChange={(order) => changeSlideshow({ order })}
        />
        <NumberField
          label={t('slideshow.seconds', 'Seconds for each photo')}
          min={3}
          max={120}
          value={slideshow.seconds ?? 8}
          onChange={(seconds) => changeSlideshow({ seconds: seconds ?? undefined })}
        />
      </FormSection>
      <GuestFields form={form} />
      <Button type="submit" variant="primary" size="lg" loading={save.isPending}>
        {t('saveChanges', 'Save changes')}
      </Button>
    </form>
  )
}
