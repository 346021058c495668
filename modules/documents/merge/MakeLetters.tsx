import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useRef, useState } from 'react'
import { useNavigate } from 'react-router'
import { invalidateProjectQueries } from '~/modules/create/services/projectChanges'
import { saveAsProject } from '~/modules/create/services/store/saveAsProject'
import { useDocumentEditor } from '~/modules/documents/screen/DocumentEditorContext'
import { documentContentToHtml } from '~/modules/documents/services/documentContent'
import { wordsIn } from '~/packages/core/documents/wordsIn'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { fileNameOf } from '~/shared/files/fileNameOf'
import { saveBlobToDevice } from '~/shared/files/saveBlobToDevice'
import { WizardBody } from '~/shared/merging/WizardBody'
import { Button } from '~/shared/ui/Button'
import { Progress } from '~/shared/ui/Progress'
import { RadioGroup } from '~/shared/ui/RadioGroup'
import { showToast } from '~/shared/ui/showToast'
import { joinLetters, letterOf, lettersAsFiles } from './letters'
import { LetterView, useLetterLocale } from './LetterView'
import { recordsOf } from './mergeValues'
import { type LetterSteps, recipientOf } from './PreviewLetters'

type Form = 'document' | 'files'

/** Makes all letters: as one document, or as a file for each. */
export function MakeLetters({
  draft,
  fields,
  template,
  onChange,
  onStep,
  onClose,
}: LetterSteps & { onClose: () => void }) {
  const { t } = useTranslation('editor')
  const navigate = useNavigate()
  const queryClient = useQueryClient()
  const { project, name, settings, isGuest } = useDocumentEditor()
  const locale = useLetterLocale()
  const canExport = project.can_export !== false
  const [form, setForm] = useState<Form>(isGuest ? 'files' : 'document')
  const [done, setDone] = useState(0)
  const stopping = useRef<AbortController>(undefined)
  const { length: count } = draft.table.rows
  const make = useMutation({
    mutationFn: async () => {
      const stop = new AbortController()
      stopping.current = stop
      setDone(0)
      const letters = recordsOf(draft.table, draft.matching).map((record, place) => ({
        html: letterOf(template, record, { locale }),
        // Whoever has no name still gets a file that one finds.
        to: recipientOf(draft, fields, place) || String(place + 1),
      }))
      const page_settings = settings.get()
      if (form === 'files') {
        const wanted = { name, letters, settings: page_settings, signal: stop.signal, onProgress: setDone }
        await saveBlobToDevice(await lettersAsFiles(wanted), `${fileNameOf(name, 'letters')}.zip`)
        return undefined
      }
      const content = joinLetters(letters.map(({ html }) => html))
      const all = t('merge.allName', '{{name}}, all letters', { name })
      const word_count = wordsIn(documentContentToHtml(content).plainText)
      await saveAsProject(draft.documentId, all, project, { content, page_settings }, { page_settings, word_count })
      return draft.documentId
    },
    onSuccess: (id) => {
      const title = t('merge.made', {
        count,
        defaultValue_one: '{{count}} letter made',
        defaultValue_other: '{{count}} letters made',
      })
      showToast({ title })
      if (!id) return
      // The same table again is another document.
      onChange({ ...draft, documentId: crypto.randomUUID() })
      invalidateProjectQueries(queryClient)
      onClose()
      void navigate(`/create/document-editor?id=${id}`)
    },
    onError: (error) => {
      if (stopping.current?.signal.aborted) return
      console.error('[merge]', error)
      showToast({
        kind: 'error',
        title: t('merge.failed', 'The letters could not be made'),
        text: t('export.tryAgain', 'Try again in a moment.'),
      })
    },
    meta: { tellsFailure: true },
  })
  const words = t('merge.making', 'Letter {{done}} of {{count}}', { done: Math.min(done + 1, count), count })
  return (
    <WizardBody
      page={<LetterView template={template} draft={draft} place={0} />}
      footer={
        make.isPending && form === 'files' ? (
          <Button loading={false} onClick={() => stopping.current?.abort()}>
            {t('merge.stop', 'Stop')}
          </Button>
        ) : (
          <>
            <Button variant="ghost" disabled={make.isPending} onClick={() => onStep('preview')}>
              {t('common:back', 'Back')}
            </Button>
            <Button variant="primary" loading={make.isPending} onClick={() => make.mutate()}>
              {t('merge.make', {
                count,
                defaultValue_one: 'Make {{count}} letter',
                defaultValue_other: 'Make {{count}} letters',
              })}
            </Button>
          </>
        )
      }
    >
      <RadioGroup<Form>
        label={t('merge.form', 'What you get')}
        disabled={make.isPending}
        value={form}
        onChange={setForm}
        options={[
          {
            value: 'document',
            label: t('merge.asDocument', 'One document'),
            note: t('merge.asDocumentNote', 'With all letters, each on pages of its own. This letter stays as it is'),
            disabled: isGuest,
          },
          {
            value: 'files',
            label: t('merge.asFiles', 'A PDF for each person'),
            note: t('merge.asFilesNote', 'All of them in one ZIP file, ready to send or print'),
            disabled: !canExport,
          },
        ]}
      />
      {make.isPending && form === 'files' && (
        <div className="grid gap-1.5 text-xs text-muted-foreground">
          {words}
          <Progress label={words} value={done / count} />
        </div>
      )}
    </WizardBody>
  )
}
