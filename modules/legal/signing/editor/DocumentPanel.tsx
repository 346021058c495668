import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { openPdf } from '~/modules/legal/signing/sending/renderPdfPages'
import { fileToSign } from '~/modules/legal/signing/startEnvelope'
import { text } from '~/packages/core/text'
import { useObservable } from '~/shared/editor/observable'
import { FileDrop } from '~/shared/ui/FileDrop'
import { TextField } from '~/shared/ui/TextField'
import { useEnvelopeEditor } from './envelopeEditor'

/** What people sign: its name, and its file. */
export function DocumentPanel() {
  const { t } = useTranslation('esignature')
  const queryClient = useQueryClient()
  const editor = useEnvelopeEditor()
  const { name } = useObservable(editor.content)
  /** On a page that is gone nobody sees a field, and what is signed there would be on no paper. */
  const keepOnPages = async (file: File) => {
    const pdf = await openPdf(await file.arrayBuffer())
    const last = pdf.numPages - 1
    void pdf.loadingTask.destroy()
    const { fields } = editor.content.get()
    if (fields.every(({ page = 0 }) => page <= last)) return
    editor.change(text('esignature:moveField', 'Move field'), {
      fields: fields.map((field) => ((field.page ?? 0) > last ? { ...field, page: last } : field)),
    })
  }
  const replace = useMutation({
    mutationFn: async (chosen: File) => {
      const file = await fileToSign(chosen)
      if (!file) return
      await editor.saveDocument('autosave')
      await editor.replaceFile(file)
      await keepOnPages(file)
      await queryClient.invalidateQueries({ queryKey: editor.queryKey })
    },
    meta: { failureTitle: t('notReplaced', 'The file could not be stored') },
  })
  return (
    <div className="grid gap-4 px-4 pb-4">
      <TextField
        {...editor.typing}
        required
        label={t('documentName', 'Name')}
        value={name}
        onChange={(next) => editor.change(text('esignature:rename', 'Rename'), { name: next })}
        problem={name.trim() ? undefined : t('nameNeeded', 'Enter a name')}
      />
      {editor.format === 'pdf' ? (
        <FileDrop
          label={t('replaceFile', 'Another PDF or Word file')}
          help={
            replace.isPending ? t('opening', 'Opening the document…') : t('fieldsStay', 'Fields stay where they are')
          }
          accept=".pdf,.docx,application/pdf"
          maxBytes={50 * 1024 * 1024}
          disabled={replace.isPending}
          onFiles={([file]) => file && replace.mutate(file)}
        />
      ) : (
        <p className="text-sm text-muted-foreground">
          {t('textHelp', 'When you send it, the text is laid out as a PDF file that no longer changes.')}
        </p>
      )}
    </div>
  )
}
