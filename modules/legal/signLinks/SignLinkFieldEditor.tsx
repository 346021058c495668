/*
 * Lets someone with the right to contribute place fields on a link's document, then save or
 * publish it. LinkEditor loads the link and Editor turns it once into the content that
 * OpenedFieldEditor works on; from then on the draft lives in that editor and not in the query.
 * Publishing goes through the same save as the Save button and starts only after that has
 * succeeded. A reload fetches the link first and then mounts Editor anew, which replaces the
 * draft.
 */
import { useQuery } from '@tanstack/react-query'
import { Globe, Save } from 'lucide-react'
import { lazy, Suspense, useState } from 'react'
import { useNavigate, useParams } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useSavedId } from '~/shared/editor/saving/lastSaves'
import { RequireModule } from '~/shared/guards/RequireModule'
import { RecordSkeleton } from '~/shared/records/RecordSkeleton'
import { RecordView } from '~/shared/records/RecordView'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'
import { showToast } from '~/shared/ui/showToast'
import { useMatchMedia } from '~/shared/ui/useMatchMedia'
import { openedSignLink } from './openedSignLink'
import { signLinkAddress, signLinkList } from './signLinks'
import { fetchSignLink, signLinkQueries, signLinkQuery, type SignLink } from './signLinksData'
import { useSignLinks } from './useSignLinks'

/**
 * Loads the editor's code on first render, while Suspense shows the skeleton. lazy expects a
 * default export, so the named one is put under default.
 */
const OpenedFieldEditor = lazy(() =>
  import('~/modules/legal/signing/editor/OpenedFieldEditor').then((file) => ({ default: file.OpenedFieldEditor })),
)

/** Where the document of a link gets its fields, which every visitor fills in. */
export const SignLinkFieldEditor = () => (
  <RequireModule module="esignature" minLevel="contribute" fallback={signLinkList.href}>
    <LinkEditor />
  </RequireModule>
)

function LinkEditor() {
  const { t } = useTranslation('esignature')
  const { id = '' } = useParams()
  const link = useQuery(signLinkQuery(useSavedId(id)))
  // Counts the reloads and is part of Editor's key: going from 0 to 1 changes the key and mounts a
  // new Editor. It is raised only after the refetch has finished, since an Editor mounted earlier
  // would open the old link again.
  const [round, setRound] = useState(0)
  return (
    <RecordView
      query={link}
      isEdited
      failed={t('signLinkFailed', 'This SignLink could not be loaded')}
      missing={t('signLinkMissing', 'This SignLink no longer exists, or you do not have access')}
      list={signLinkList}
    >
      {(found) => (
        <Suspense fallback={<RecordSkeleton />}>
          <Editor
            key={`${found.id} ${round}`}
            link={found}
            onReload={() => void link.refetch().then(() => setRound(round + 1))}
          />
        </Suspense>
      )}
    </RecordView>
  )
}

function Editor({ link, onReload }: { link: SignLink; onReload: () => void }) {
  const { t } = useTranslation('esignature')
  const navigate = useNavigate()
  const { publish, progress } = useSignLinks()
  const isWide = useMatchMedia('(min-width: 48rem)')
  // The function given to useState runs on the first render only. When the query later delivers a
  // newer link, the open draft is not overwritten; a new round is what opens it afresh.
  const [opened] = useState(() => openedSignLink(link, t('visitor', 'Visitor')))
  const [isSaving, setSaving] = useState(false)
  const words = {
    save: t('save', 'Save'),
    noField: t('signLinkFieldEditor.addAtLeastOneField', 'Please add at least one field before saving.'),
    failed: t('signLinkFieldEditor.failedToSave', 'The SignLink could not be saved'),
  }
  return (
    <OpenedFieldEditor
      opened={opened}
      pdfPath={link.pdf_url}
      lists={signLinkQueries}
      backHref={signLinkAddress(link.id)}
      backLabel={t('backToSignLink', 'Back to the SignLink')}
      banner={() => (
        <div
          role="alert"
          className="flex flex-wrap items-center gap-3 border-b bg-amber-soft px-4 py-2 text-sm text-amber-text"
        >
          <span className="flex-1">
            {t('signLinkIsNewer', 'This SignLink was changed in another window. Load it to go on from there.')}
          </span>
          <Button size="sm" onClick={onReload}>
            {t('load', 'Load')}
          </Button>
        </div>
      )}
      actions={(editor) => {
        // Answers true only when the draft was stored, so that both buttons can decide whether to
        // go on. The fields are read at the moment of the click, and a draft without any is
        // refused before a request is made.
        const save = async (): Promise<boolean> => {
          if (editor.content.get().fields.length === 0) {
            showToast({ kind: 'error', title: words.noField })
            return false
          }
          setSaving(true)
          try {
            // Any result but true counts as a failure. Throwing sends it the same way as a
            // rejected save, so one catch logs it, tells the person and returns false.
            if ((await editor.saveDocument('manual')) !== true) throw new Error('Not stored')
            return true
          } catch (error) {
            console.error('Error saving PowerForm:', error)
            showToast({ kind: 'error', title: words.failed })
            return false
          } finally {
            // Runs after the return in either branch too, so the button never stays in its loading
            // state.
            setSaving(false)
          }
        }
        const leave = () => void navigate(signLinkAddress(link.id))
        const saveAndLeave = async () => {
          if (await save()) leave()
        }
        // Stores the draft first, because publish receives only the link's id and not the content
        // of the editor. The page is left once publishing succeeds; on failure the editor stays
        // open with its draft.
        const saveAndPublish = async () => {
          if (!(await save())) return
          publish.mutate(link.id, {
            onSuccess: leave,
            // The document may have been laid out before it failed: this draft goes on from there.
            onError: () => void fetchSignLink(link.id).then(({ updated_at }) => editor.goOnFrom(updated_at)),
          })
        }
        return (
          <>
            {isWide ? (
              <Button loading={isSaving} disabled={publish.isPending} onClick={() => saveAndLeave()}>
                {words.save}
              </Button>
            ) : (
              <IconButton icon={Save} label={words.save} onClick={() => void saveAndLeave()} />
            )}
            <Button variant="primary" icon={Globe} loading={publish.isPending} onClick={() => saveAndPublish()}>
              {progress
                ? t('makingPages', '{{share}}%', { share: Math.round(progress * 100) })
                : t('publish', 'Publish')}
            </Button>
          </>
        )
      }}
    />
  )
}
