import { type QueryKey, useQuery } from '@tanstack/react-query'
import { type ReactNode, Suspense, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Dialog } from '~/shared/ui/Dialog'
import { QueryView } from '~/shared/ui/QueryView'
import { Select } from '~/shared/ui/Select'
import { Skeleton } from '~/shared/ui/Skeleton'

/** A page of an earlier state, with how it looked. */
export type FormerPage = { id: string; name: string; draw: () => ReactNode }

type Props = {
  name: string
  /** Names the state among all that were looked at. */
  queryKey: QueryKey
  read: () => Promise<FormerPage[]>
  /** The page that is shown first. */
  pageId?: string
  onClose: () => void
  onRestore?: () => void
}

/** An earlier state as it looked, page by page. Nothing of the present one changes. */
export function LookDialog({ name, queryKey, read, pageId = '', onClose, onRestore }: Props) {
  const { t } = useTranslation('builder')
  const [chosen, setChosen] = useState(pageId)
  const query = useQuery({ queryKey, queryFn: read, staleTime: 'static' })
  return (
    <Dialog
      size="xl"
      title={name}
      onClose={onClose}
      action={onRestore && { label: t('restoreDialog.restore', 'Restore'), onClick: onRestore }}
    >
      <QueryView query={query} size="panel" errorTitle={t('historyPanel.notRead', 'This state could not be read')}>
        {(pages) => {
          const page = pages.find(({ id }) => id === chosen) ?? pages[0]
          return (
            <div className="grid gap-3">
              {pages.length > 1 && (
                <div className="w-60">
                  <Select
                    hideLabel
                    size="sm"
                    label={t('parts.page', 'Page')}
                    value={page?.id}
                    options={pages.map(({ id, name: label }) => ({ value: id, label }))}
                    onChange={setChosen}
                  />
                </div>
              )}
              {/* Its code may still come: a dialog that waited as a whole would lie below the panel that opened it. */}
              <Suspense fallback={<Skeleton size="panel" />}>{page?.draw()}</Suspense>
            </div>
          )
        }}
      </QueryView>
    </Dialog>
  )
}
