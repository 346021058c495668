import { useInfiniteQuery, useQuery } from '@tanstack/react-query'
import { Check, CheckCheck, ShieldCheck, Trash2 } from 'lucide-react'
import { useParams } from 'react-router'
import { ViewersOnly } from '~/modules/events/services/ViewersOnly'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { BackToList } from '~/shared/ui/BackToList'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { IconButton } from '~/shared/ui/IconButton'
import { Page } from '~/shared/ui/Page'
import { QueryView } from '~/shared/ui/QueryView'
import { eventQuery, photosQuery, nextPage, useModeration, waitingWordsQuery } from './eventsData'
import { PhotoGrid } from './PhotoGrid'

/** What guests have added and nobody else sees yet. */
export function ModerateScreen() {
  const { t } = useTranslation('social')
  const { eventId = '' } = useParams()
  const { canAccess } = useModuleAccess()
  const { data: event } = useQuery(eventQuery('id', eventId))
  const photos = useInfiniteQuery(photosQuery(eventId, 'waiting'))
  const waitingWords = useQuery(waitingWordsQuery(eventId))
  const words = waitingWords.data ?? []
  const { show, remove } = useModeration(eventId)
  const title = t('moderate', 'New from your guests')
  if (!canAccess('create', 'contribute')) return <ViewersOnly title={title} />
  const showAll = async () => {
    const ids = photos.data?.map(({ id }) => id) ?? []
    if (ids.length > 0) await show.mutateAsync({ table: 'social_event_photos', ids })
    if (words.length > 0) await show.mutateAsync({ table: 'social_event_entries', ids: words.map(({ id }) => id) })
  }
  const hasSome = words.length > 0 || (photos.data?.length ?? 0) > 0
  return (
    <Page
      title={title}
      path={<BackToList href={event ? `/create/social/event/${event.code}` : '/create/social/events'} />}
      actions={
        hasSome && (
          <Button variant="primary" icon={CheckCheck} loading={false} onClick={showAll}>
            {t('showAll', 'Show all')}
          </Button>
        )
      }
    >
      {words.length > 0 && (
        <ul className="mb-6 divide-y rounded-lg border bg-card">
          {words.map(({ id, text, author_name }) => (
            <li key={id} className="flex items-start gap-2 px-4 py-3 text-sm">
              <div className="min-w-0 flex-1">
                <p className="text-xs text-muted-foreground">{author_name || t('aGuest', 'A guest')}</p>
                <p className="wrap-anywhere whitespace-pre-line">{text}</p>
              </div>
              <IconButton
                icon={Check}
                label={t('showPhoto', 'Show it')}
                onClick={() => show.mutate({ table: 'social_event_entries', ids: [id] })}
              />
              <IconButton
                icon={Trash2}
                label={t('remove', 'Remove')}
                onClick={() => remove.mutate({ table: 'social_event_entries', id })}
              />
            </li>
          ))}
        </ul>
      )}
      <QueryView
        query={photos}
        errorTitle={t('photosNotLoaded', 'The photos could not be loaded')}
        empty={
          <QueryView
            query={waitingWords}
            empty={
              <EmptyState
                icon={ShieldCheck}
                title={t('allSeen', 'You have looked at everything')}
                text={t('allSeenText', 'What guests add appears here until you show it to the others.')}
              />
            }
          >
            {() => null}
          </QueryView>
        }
      >
        {(rows) => <PhotoGrid areWaiting canEdit eventId={eventId} photos={rows} onEnd={() => void nextPage(photos)} />}
      </QueryView>
    </Page>
  )
}
