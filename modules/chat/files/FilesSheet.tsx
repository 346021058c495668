import { useInfiniteQuery } from '@tanstack/react-query'
import { Download, MessageSquare } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { isShownImage } from '~/packages/core/files/isShownImage'
import { showFailure } from '~/shared/notices/showFailure'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { IconButton } from '~/shared/ui/IconButton'
import { PersonPicker } from '~/shared/ui/PersonPicker'
import { QueryView } from '~/shared/ui/QueryView'
import { SearchField } from '~/shared/ui/SearchField'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { Select } from '~/shared/ui/Select'
import { Sheet } from '~/shared/ui/Sheet'
import { useLocaleFormat } from '~/shared/ui/useLocaleFormat'
import { useChatPeople } from '~/modules/chat/channels/useChatPeople'
import { useChatHost } from '~/modules/chat/hosts/chatHost'
import { placeOfMessage } from '~/modules/chat/hosts/chatPlace'
import type { Attachment } from '~/modules/chat/messages/chatMessage'
import { downloadAttachment, useFileAddress } from './fileAddress'
import { fetchFiles, type FileOrder, filePageSize, type FoundFile } from './filesData'
import { fileSize } from '~/shared/files/fileSize'
import { useRecentlyViewedFiles } from './useRecentlyViewedFiles'

/** What was sent in all conversations, to be found again. */
export function FilesSheet({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation('chat')
  return (
    <Sheet title={t('files', 'Files')} onClose={onClose}>
      <FoundFiles onLeave={onClose} />
    </Sheet>
  )
}

type Props = {
  /** Without one, the files of all conversations. */
  channelId?: string
  /** A message is shown where it stands. */
  onLeave: () => void
}

export function FoundFiles({ channelId, onLeave }: Props) {
  const { t } = useTranslation('chat')
  const workspaceId = useWorkspaceId()
  const [query, setQuery] = useState('')
  const [fileType, setFileType] = useState('')
  const [userId, setUserId] = useState<string | null>(null)
  const [order, setOrder] = useState<FileOrder>('date')
  const people = [...useChatPeople().values()]
  const search = { workspaceId, query: query.trim(), fileType, channelId, userId, order }
  const files = useInfiniteQuery({
    queryKey: ['workspace-files', search],
    queryFn: ({ pageParam }) => fetchFiles(search, pageParam),
    initialPageParam: 0,
    getNextPageParam: (last, pages) => (last.length === filePageSize ? pages.length * filePageSize : undefined),
  })
  const isOverview = !channelId && !search.query && !fileType && !userId
  const { data: views = [] } = useRecentlyViewedFiles(isOverview)
  const recent = isOverview ? views.slice(0, 3) : []
  return (
    <div className="grid gap-3 p-4 md:px-6">
      <SearchField label={t('findFile', 'Search files')} value={query} onChange={setQuery} />
      <SegmentedRadioGroup
        label={t('kindOfFile', 'Kind of file')}
        hideLabel
        size="sm"
        value={fileType}
        onChange={setFileType}
        options={[
          { value: '', label: t('allFiles', 'All') },
          { value: 'image/', label: t('pictures', 'Images') },
          { value: 'video/', label: t('films', 'Videos') },
          { value: 'application/', label: t('documents', 'Documents') },
        ]}
      />
      <div className="flex items-end gap-2">
        <span className="min-w-0 flex-1">
          <PersonPicker
            label={t('sentBy', 'Sent by')}
            hideLabel
            placeholder={t('anyone', 'Anyone')}
            people={people.map(({ user_id, display_name, avatar_url }) => ({
              id: user_id,
              name: display_name,
              url: avatar_url,
            }))}
            value={userId}
            onChange={setUserId}
          />
        </span>
        <Select
          label={t('sortFiles', 'Sort by')}
          hideLabel
          options={[
            { value: 'date', label: t('newestFirst', 'Newest first') },
            { value: 'name', label: t('byFileName', 'By name') },
            { value: 'size', label: t('largestFirst', 'Largest first') },
          ]}
          value={order}
          onChange={setOrder}
        />
      </div>
      {recent.length > 0 && (
        <section>
          <h3 className="text-xs font-medium text-subtle-foreground">{t('recentFiles', 'Recently opened')}</h3>
          <FileRows rows={recent} onLeave={onLeave} />
        </section>
      )}
      <QueryView query={files} size="panel">
        {({ pages }) => {
          const rows = pages.flat()
          if (rows.length === 0) return <EmptyState size="panel" title={t('noFiles', 'No files here')} />
          return <FileRows rows={rows} onLeave={onLeave} />
        }}
      </QueryView>
      {files.hasNextPage && (
        <Button loading={files.isFetchingNextPage} onClick={() => files.fetchNextPage()}>
          {t('moreFiles', 'Show more')}
        </Button>
      )}
    </div>
  )
}

function FileRows({ rows, onLeave }: { rows: FoundFile[]; onLeave: () => void }) {
  const { t } = useTranslation('chat')
  const { open } = useChatHost()
  const people = useChatPeople()
  const { formatDate, locale } = useLocaleFormat()
  return (
    <ul>
      {rows.map((row) => {
        const { file_id: id, name, type, size, storage_key, url } = row
        const file = { id, name, type, size, storage_key: storage_key ?? undefined, url: url ?? undefined }
        return (
          <li key={`${row.message_id} ${id}`} className="flex items-center gap-3 border-b py-2 text-sm">
            <Thumbnail file={file} />
            <span className="min-w-0 flex-1">
              <span className="block truncate font-medium">{name}</span>
              <span className="block truncate text-xs text-muted-foreground">
                {[people.get(row.user_id)?.shortName, formatDate(row.created_at), fileSize(size, locale)]
                  .filter(Boolean)
                  .join(' · ')}
              </span>
            </span>
            <IconButton
              icon={MessageSquare}
              size="sm"
              label={t('showMessage', 'Show in conversation')}
              onClick={() => {
                onLeave()
                void open(placeOfMessage({ ...row, id: row.message_id }))
              }}
            />
            <IconButton
              icon={Download}
              size="sm"
              label={t('downloadFile', 'Download {{name}}', { name })}
              onClick={() => void downloadAttachment(file).catch((error: unknown) => showFailure(error))}
            />
          </li>
        )
      })}
    </ul>
  )
}

function Thumbnail({ file }: { file: Attachment }) {
  const isPicture = isShownImage(file.type)
  const address = useFileAddress(isPicture ? file : {})
  return (
    <span className="flex size-9 shrink-0 items-center justify-center overflow-hidden rounded-sm bg-muted text-2xs text-muted-foreground uppercase">
      {isPicture && address ? (
        <img src={address} alt="" loading="lazy" className="size-full object-cover" />
      ) : (
        file.name.split('.').at(-1)?.slice(0, 4)
      )}
    </span>
  )
}
