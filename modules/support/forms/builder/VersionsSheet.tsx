import { useTranslation } from '~/packages/core/languages/useTranslation'
import { text } from '~/packages/core/text'
import { useContactFormVersions, type FormVersion } from '~/modules/support/forms/formsData'
import { Person } from '~/shared/people/Person'
import { Button } from '~/shared/ui/Button'
import { Moment } from '~/shared/ui/Moment'
import { QueryView } from '~/shared/ui/QueryView'
import { Sheet } from '~/shared/ui/Sheet'
import { showToast } from '~/shared/ui/showToast'
import { useFormEditor } from './formEditor'

/** What was published before. Taking one up changes what is being written, and visitors see it after the next publishing. */
export function FormVersionsSheet({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation('forms')
  const editor = useFormEditor()
  const versions = useContactFormVersions(editor.id)
  const restore = ({
    fields,
    settings,
    styling,
    name,
    description,
    success_message,
    redirect_url,
    ...version
  }: FormVersion) => {
    editor.change(text('forms:steps.version', 'Go back to a version'), {
      fields,
      settings,
      styling,
      name,
      description,
      success_message,
      redirect_url,
    })
    const title = t('restored', 'You go on from version {{number}}', { number: version.version_number })
    showToast({ title, action: { label: t('common:undo', 'Undo'), onClick: editor.history.undo } })
    onClose()
  }
  return (
    <Sheet title={t('versions', 'Versions')} onClose={onClose}>
      <QueryView query={versions} errorTitle={t('versionsFailed', 'The versions could not be loaded')}>
        {(all) =>
          all.length === 0 ? (
            <p className="p-4 text-sm text-muted-foreground">
              {t('noVersions', 'A version is kept here each time you publish.')}
            </p>
          ) : (
            <ol className="divide-y">
              {all.map((version, place) => (
                <li key={version.id} className="flex items-center gap-3 px-4 py-3 text-sm">
                  <div className="min-w-0 flex-1">
                    <p className="font-medium">
                      {t('version', 'Version {{number}}', { number: version.version_number })}
                    </p>
                    <p className="mt-0.5 flex flex-wrap items-center gap-2 text-xs text-muted-foreground">
                      <Moment value={version.created_at} />
                      {version.created_by && <Person id={version.created_by} />}
                    </p>
                  </div>
                  <Button
                    size="sm"
                    onClick={() => restore(version)}
                    aria-label={t('restoreNumber', 'Restore version {{number}}', { number: version.version_number })}
                  >
                    {place === 0 ? t('discard', 'Back to this') : t('restore', 'Restore')}
                  </Button>
                </li>
              ))}
            </ol>
          )
        }
      </QueryView>
    </Sheet>
  )
}
