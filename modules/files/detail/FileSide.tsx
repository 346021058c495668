/*
 * Shows the tabbed panel beside or below an open file: its details, its comments or its versions.
 * The chosen tab lives in the address as `tab`, so a link can lead straight to it and no state is
 * kept here. Both lists are queried here and handed down, so a tab's count and its content come
 * from the same result.
 */
import { useQuery } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useSearchParams } from 'react-router'
import type { LibraryFile } from '~/modules/files/services/libraryFile'
import { Tabs } from '~/shared/ui/Tabs'
import { commentsQuery, versionsQuery } from './fileData'
import { FileComments } from './FileComments'
import { FileDetails } from './FileDetails'
import { FileVersions } from './FileVersions'
import type { FileActions } from './useFileActions'

type Props = { file: LibraryFile; canEdit: boolean; actions: FileActions }
/**
 * The order matters to nothing here; these are the values that `tab` may hold in the address.
 */
const names = ['details', 'comments', 'versions'] as const

/** What there is to say about the open file. */
export function FileSide({ file, canEdit, actions }: Props) {
  const { t } = useTranslation('files')
  const [params, setParams] = useSearchParams()
  // Both queries run whichever tab is open, since the counts stand on the tabs themselves. A count
  // of 0 becomes undefined.
  const comments = useQuery(commentsQuery(file.id))
  const versions = useQuery(versionsQuery(file.id))
  // A missing or unknown value, such as `?tab=other`, falls back to the details.
  const tab = names.find((name) => name === params.get('tab')) ?? 'details'
  const show = (next: string) =>
    setParams(
      (before) => {
        // Only `tab` changes, so other parameters stay in the address.
        before.set('tab', next)
        return before
      },
      { replace: true },
    )
  return (
    <div className="flex min-h-0 flex-1 flex-col">
      <Tabs
        isPageWide
        label={t('about', 'About this file')}
        value={tab}
        onChange={show}
        tabs={[
          { value: 'details', label: t('details', 'Details') },
          { value: 'comments', label: t('comments', 'Comments'), count: comments.data?.length || undefined },
          { value: 'versions', label: t('versions', 'Versions'), count: versions.data?.length || undefined },
        ]}
      />
      {tab === 'details' && <FileDetails key={file.id} file={file} canEdit={canEdit} actions={actions} />}
      {tab === 'comments' && <FileComments key={file.id} assetId={file.id} query={comments} canWrite={canEdit} />}
      {tab === 'versions' && <FileVersions file={file} query={versions} canEdit={canEdit} actions={actions} />}
    </div>
  )
}
