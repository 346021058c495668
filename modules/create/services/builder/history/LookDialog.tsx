import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import type { DesignVersion } from '~/modules/create/services/versions/versions'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { cssOfPage } from '~/shared/builder/pages/builtPages'
import { PagePreviewFrame } from '~/shared/builder/PagePreviewFrame'
import { Dialog } from '~/shared/ui/Dialog'
import { QueryView } from '~/shared/ui/QueryView'
import { Select } from '~/shared/ui/Select'
import { useBuiltHistory } from './builtHistory'

type Props = { name: string; version: DesignVersion; onClose: () => void; onRestore?: () => void }

/** An earlier state as it looked, page by page. */
export function LookDialog({ name, version, onClose, onRestore }: Props) {
  const { t } = useTranslation('builder')
  const { projectId, read } = useBuiltHistory()
  const [chosen, setChosen] = useState('')
  const query = useQuery({
    queryKey: ['built-version', projectId, version.version_number],
    queryFn: () => read(version),
    staleTime: 'static',
  })
  return (
    <Dialog
      size="xl"
      title={name}
      onClose={onClose}
      action={onRestore && { label: t('restoreDialog.restore', 'Restore'), onClick: onRestore }}
    >
      <QueryView query={query} size="panel" errorTitle={t('historyPanel.notRead', 'This state could not be read')}>
        {(state) => {
          const page = state.pages.find(({ id }) => id === chosen) ?? state.pages[0]
          return (
            <div className="grid gap-3">
              {state.pages.length > 1 && (
                <div className="w-60">
                  <Select
                    hideLabel
                    size="sm"
                    label={t('parts.page', 'Page')}
                    value={page?.id}
                    options={state.pages.map(({ id, name: label }) => ({ value: id, label }))}
                    onChange={setChosen}
                  />
                </div>
              )}
              {page && (
                <PagePreviewFrame
                  isReadable
                  html={page.html}
                  css={cssOfPage(state, page)}
                  className="h-[min(60dvh,560px)] w-full rounded-md border bg-white"
                />
              )}
            </div>
          )
        }}
      </QueryView>
    </Dialog>
  )
}
