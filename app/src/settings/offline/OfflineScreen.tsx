/*
 * Brings together what this browser holds for offline work: figures, refused and waiting changes,
 * stored workspaces, a download and a full clearing. One query feeds all the lists, and changesOf
 * turns its writes and uploads into a common shape before they are split by refusal. Nothing is
 * cleared straight from a button: it first sets a question, the dialog at the bottom asks it, and
 * only confirming runs the matching mutation.
 */
import { Download } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { errorMessageOf } from '~/packages/db/backendError'
import { Button } from '~/shared/ui/Button'
import { ConfirmDialog } from '~/shared/ui/ConfirmDialog'
import { FormSection } from '~/shared/ui/FormSection'
import { Page } from '~/shared/ui/Page'
import { QueryView } from '~/shared/ui/QueryView'
import { showToast } from '~/shared/ui/showToast'
import { ChangeList } from './ChangeList'
import { changesOf } from './changes'
import { OfflineFigures } from './OfflineFigures'
import { StoredWorkspaces } from './StoredWorkspaces'
import { useDownloadWorkspace } from './useDownloadWorkspace'
import { useClearOfflineData, useOfflineData } from './useOfflineData'

/** What this browser keeps for work without a connection, and what the person may do about it. */
export function OfflineScreen() {
  const { t } = useTranslation('ui-settings')
  const data = useOfflineData()
  // isBusy is handed to the remove buttons as well as the one for clearing everything, so both
  // kinds are held back together.
  const { clearAll, clearWorkspace, isBusy } = useClearOfflineData()
  // line is the text shown beside the download button. It sits in an output element, which screen
  // readers announce when its content changes.
  const { download, isDownloading, line } = useDownloadWorkspace()
  // What the dialog is asking: undefined keeps it closed, 'all' means everything, and an object
  // means one workspace. The name is stored with the id so that dialog and toast need not look it
  // up again.
  const [question, setQuestion] = useState<'all' | { id: string; name: string }>()

  // Counts refused changes as well as waiting ones, since clearing removes both. Until the data
  // has loaded it is 0.
  const unsent = data.data ? data.data.writes.length + data.data.uploads.length : 0
  // The second entry is false when nothing is unsent, and filter(Boolean) drops it before the
  // join. With two writes and one file, unsent is 3 and the dialog adds that 3 changes are lost
  // for good.
  const clearAllText = [
    t('offline.confirmClearAll', 'Drop all offline data and cached downloads? This cannot be undone.'),
    unsent > 0 &&
      t('offline.unsentLost', {
        count: unsent,
        defaultValue_one: '{{count}} change that was never sent is lost for good.',
        defaultValue_other: '{{count}} changes that were never sent are lost for good.',
      }),
  ]

  // Runs on confirmation and acts on whichever question is open; without one it starts nothing.
  const clear = () => {
    if (question === 'all') {
      // This mutation needs no input, but mutate takes its callbacks as second argument, so
      // undefined fills the first place.
      clearAll.mutate(undefined, {
        onSuccess: () => showToast({ title: t('offline.toastDataCleared', 'Offline data cleared') }),
        onError: (error) =>
          showToast({
            kind: 'error',
            title: t('offline.toastDataClearError', "Couldn't clear offline data: {{error}}", {
              error: errorMessageOf(error),
            }),
          }),
      })
    } else if (question) {
      // Taken out here because the callbacks run after the question has been reset below; the
      // toast still names the right workspace.
      const { id, name } = question
      clearWorkspace.mutate(id, {
        onSuccess: () =>
          showToast({ title: t('offline.toastWorkspaceRemoved', 'Offline data removed for {{name}}', { name }) }),
        onError: (error) =>
          showToast({
            kind: 'error',
            title: t('offline.toastWorkspaceRemoveError', "Couldn't remove workspace data: {{error}}", {
              error: errorMessageOf(error),
            }),
          }),
      })
    }
    // Closes the dialog at once and does not wait for the mutation. Success or failure is told by
    // a toast.
    setQuestion(undefined)
  }

  // The dialog stands outside QueryView, so an open question does not depend on what the query is
  // showing. While no question is set it falls back to the texts for clearing or removing, which
  // saves question.name from being read on undefined.
  return (
    <Page title={t('offline.title', 'Offline & sync')} width="form">
      <QueryView query={data}>
        {({ status, writes, uploads, tenants }) => {
          // Writes come before files, and both filters keep that order. They test the same flag in
          // opposite ways, so a change stands in exactly one of the two lists.
          const changes = changesOf(writes, uploads)
          const refused = changes.filter(({ isRefused }) => isRefused)
          // Waiting changes get the same list as refused ones; ChangeList leaves out their buttons
          // because isRefused is false. Either section disappears when it has no changes.
          const waiting = changes.filter(({ isRefused }) => !isRefused)
          return (
            <>
              <OfflineFigures status={status} />
              <div className="mt-6">
                {refused.length > 0 && (
                  <FormSection
                    columns={1}
                    title={t('offline.refusedTitle', 'Refused changes')}
                    text={t('offline.refusedText', 'These changes were not accepted. Decide what to do with each')}
                  >
                    <ChangeList changes={refused} />
                  </FormSection>
                )}
                {waiting.length > 0 && (
                  <FormSection
                    columns={1}
                    title={t('offline.waitingTitle', 'Waiting changes')}
                    text={t('offline.waitingText', 'Kept in this browser, and sent as soon as you are back online')}
                  >
                    <ChangeList changes={waiting} />
                  </FormSection>
                )}
                {tenants.length > 0 && (
                  <FormSection columns={1} title={t('offline.workspacesTitle', 'Kept in this browser')}>
                    <StoredWorkspaces
                      tenants={tenants}
                      isBusy={isBusy}
                      onRemove={(id, name) => setQuestion({ id, name })}
                    />
                  </FormSection>
                )}
                <FormSection
                  columns={1}
                  title={t('offline.downloadTitle', 'Work without a connection')}
                  text={t('offline.downloadText', 'Keeps this workspace’s lists in this browser')}
                >
                  <div className="flex flex-wrap items-center gap-3">
                    <Button icon={Download} loading={isDownloading} onClick={download}>
                      {t('offline.download', 'Download workspace')}
                    </Button>
                    <output className="text-sm text-muted-foreground">{line}</output>
                  </div>
                </FormSection>
                <FormSection
                  columns={1}
                  title={t('offline.clearTitle', 'Start afresh')}
                  text={t('offline.clearText', 'Deletes waiting changes, downloads and everything cached')}
                >
                  <div>
                    <Button loading={isBusy} onClick={() => setQuestion('all')}>
                      {t('offline.clearAll', 'Drop all offline data')}
                    </Button>
                  </div>
                </FormSection>
              </div>
            </>
          )
        }}
      </QueryView>
      <ConfirmDialog
        isOpen={question !== undefined}
        title={
          question === 'all'
            ? t('offline.clearAll', 'Drop all offline data')
            : t('offline.removeTitle', 'Remove offline data')
        }
        text={
          question === undefined || question === 'all'
            ? clearAllText.filter(Boolean).join(' ')
            : t(
                'offline.confirmClearWorkspace',
                'Remove all offline data for {{name}}? Queued writes for this workspace will not be retried.',
                { name: question.name },
              )
        }
        action={question === 'all' ? t('offline.drop', 'Drop') : t('offline.remove', 'Remove')}
        onConfirm={clear}
        onClose={() => setQuestion(undefined)}
      />
    </Page>
  )
}
