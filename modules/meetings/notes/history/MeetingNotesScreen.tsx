import { useInfiniteQuery, useQuery } from '@tanstack/react-query'
import { ListFilter, Upload, Users } from 'lucide-react'
import { useEffect, useRef, useState } from 'react'
import { useSearchParams } from 'react-router'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { localText } from '~/packages/db/textStore'
import { keptRecordingKey } from '~/modules/meetings/services/recordingAddress'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { chooseFiles } from '~/shared/files/chooseFile'
import { FileDropArea } from '~/shared/files/FileDropArea'
import { useSettledText } from '~/shared/records/useSettledText'
import { Button } from '~/shared/ui/Button'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { EmptyState } from '~/shared/ui/EmptyState'
import { ErrorState } from '~/shared/ui/ErrorState'
import { FilterBar } from '~/shared/ui/FilterBar'
import { IconButton } from '~/shared/ui/IconButton'
import { SearchField } from '~/shared/ui/SearchField'
import { NotesPage } from '~/modules/meetings/notes/NotesPage'
import { notesProfileQuery } from '~/modules/meetings/notes/profile/profileData'
import { mediaKinds, uploadRecordings } from '~/modules/meetings/notes/recording/uploadRecordings'
import { type RecordingType, recordingTypes, typeLabels } from '~/modules/meetings/notes/recordings'
import { historyQuery } from '~/modules/meetings/notes/recordingsData'
import { typeIcons } from '~/modules/meetings/notes/StatusParts'
import { RecordingRowSkeleton } from './RecordingRowSkeleton'
import { RecordingTable } from './RecordingTable'
import { WaysToBegin } from './WaysToBegin'

const nearEnd = 800

/** All recordings that the person may see, the newest first. */
export function MeetingNotesScreen() {
  const { t } = useTranslation('notes')
  const workspaceId = useWorkspaceId()
  const userId = useUserId()
  const [types, setTypes] = useState<readonly RecordingType[]>([])
  const [search, setSearch] = useState('')
  const [address, setAddress] = useSearchParams()
  const isShared = address.has('shared')
  const setShared = (isOn: boolean) => setAddress(isOn ? { shared: '' } : {}, { replace: true })
  useEffect(() => {
    if (isShared) localText.remove(keptRecordingKey)
  }, [isShared])
  const settled = useSettledText(search, setSearch)
  const query = useInfiniteQuery(historyQuery(workspaceId, { types, search, isShared }))
  const { data, hasNextPage, isFetching, fetchNextPage, isError } = query
  const rows = data?.pages.flatMap(({ items }) => items) ?? []
  const own = useQuery(notesProfileQuery(userId)).data
  const isFiltered = types.length > 0 || search !== '' || isShared
  const end = useRef<HTMLDivElement>(null)
  useEffect(() => {
    if (!end.current || !hasNextPage || isFetching || isError) return
    const observer = new IntersectionObserver(([entry]) => entry?.isIntersecting && void fetchNextPage(), {
      rootMargin: `${nearEnd}px`,
    })
    observer.observe(end.current)
    return () => observer.disconnect()
  }, [hasNextPage, isFetching, isError, fetchNextPage])

  const take = (files: File[]) =>
    uploadRecordings(files, { workspaceId, userId, templateId: own?.settings?.default_template_id ?? null })
  const upload = () => chooseFiles(mediaKinds, take)
  return (
    <NotesPage
      view="recordings"
      actions={<IconButton icon={Upload} label={t('upload', 'Upload a recording')} onClick={upload} />}
    >
      <FilterBar>
        <div className="w-52 shrink-0">
          <SearchField size="sm" label={t('search', 'Search recordings')} {...settled} />
        </div>
        <DropdownMenu
          trigger={
            <Button size="sm" icon={ListFilter}>
              {t('kind', 'Kind')}
              {types.length > 0 && <span className="tnum text-muted-foreground">{types.length}</span>}
            </Button>
          }
          entries={recordingTypes.map((type) => ({
            label: t(typeLabels[type].key, typeLabels[type].english),
            icon: typeIcons[type],
            checked: types.includes(type),
            staysOpen: true,
            onSelect: () => setTypes(types.includes(type) ? types.filter((one) => one !== type) : [...types, type]),
          }))}
        />
        <Button
          size="sm"
          icon={Users}
          variant={isShared ? 'soft' : 'secondary'}
          aria-pressed={isShared}
          onClick={() => setShared(!isShared)}
        >
          {t('sharedWithMe', 'Shared with me')}
        </Button>
      </FilterBar>
      {data === undefined ? (
        isError ? (
          <ErrorState
            title={t('notetaker.insights.failedToLoadRecordings', 'Failed to load recordings')}
            onRetry={() => void query.refetch()}
          />
        ) : (
          <div className="animate-skeleton">
            {Array.from({ length: 8 }, (_, index) => (
              <RecordingRowSkeleton key={index} />
            ))}
          </div>
        )
      ) : rows.length === 0 ? (
        isFiltered ? (
          <EmptyState
            title={t('noMatch', 'No recordings match')}
            actions={
              <Button
                onClick={() => {
                  setTypes([])
                  setShared(false)
                  settled.onChange('')
                  setSearch('')
                }}
              >
                {t('clearFilters', 'Clear filters')}
              </Button>
            }
          />
        ) : (
          <WaysToBegin onUpload={upload} />
        )
      ) : (
        <FileDropArea isOn onFiles={take}>
          <RecordingTable
            rows={rows}
            after={
              <div ref={end}>
                {isError ? (
                  <div className="flex items-center justify-center gap-3 py-4 text-sm">
                    {t('notetaker.insights.failedToLoadRecordings', 'Failed to load recordings')}
                    <Button size="sm" onClick={() => fetchNextPage()}>
                      {t('tryAgain', 'Try again')}
                    </Button>
                  </div>
                ) : (
                  hasNextPage && (
                    <div className="animate-skeleton">
                      <RecordingRowSkeleton />
                      <RecordingRowSkeleton />
                    </div>
                  )
                )}
              </div>
            }
          />
        </FileDropArea>
      )}
    </NotesPage>
  )
}
