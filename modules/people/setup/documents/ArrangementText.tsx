/*
 * Lets people write the text of a document, insert gaps into it and have an AI improve it. The
 * text itself belongs to the parent: typing and the AI's answer both go out through onChange, so
 * an improvement is an unsaved change like any other. Kept here are only the wish for the AI and
 * the editor instance, which the menu of gaps needs to insert at the cursor.
 */
import type { Editor } from '@tiptap/core'
import { useMutation } from '@tanstack/react-query'
import { Braces, Sparkles } from 'lucide-react'
import { useState } from 'react'
import { promptPart } from '~/packages/core/boot/promptPart'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { refusal } from '~/packages/db/backendError'
import { callFunction } from '~/packages/db/callFunction'
import { reasonOf } from '~/shared/notices/reasonOf'
import { Button } from '~/shared/ui/Button'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { FormSection } from '~/shared/ui/FormSection'
import { showToast } from '~/shared/ui/showToast'
import { TextField } from '~/shared/ui/TextField'
import { improvementPrompt } from './arrangementForm'
import { useGaps } from './useGaps'

/**
 * The dynamic import lets the editor's code load separately from this module; then picks out the
 * one component that is needed.
 */
const TextEditor = promptPart(() => import('~/shared/writing/TextEditor').then((file) => file.TextEditor))

type Props = { content: string; onChange: (content: string) => void }

/** The text of a document, with gaps that each person's record fills. An AI can improve it. */
export function ArrangementText({ content, onChange }: Props) {
  const { t } = useTranslation('hrSetup')
  const gaps = useGaps()
  // Undefined until the text editor reports itself through onEditor, so the menu's action does
  // nothing before that.
  const [editor, setEditor] = useState<Editor>()
  const [wish, setWish] = useState('')
  // Sends the wish and the current text together as one prompt and gets the improved text back.
  // The editor is read-only meanwhile, because the answer replaces the whole text and would wipe
  // out anything typed during the wait.
  const improve = useMutation({
    mutationFn: async () => {
      // Thrown before the call, so an empty text costs no request. The error ends up in onError
      // like a failure of the function itself.
      if (!content.trim()) throw new Error(t('improve.empty', 'No content to enhance. Add document content first.'))
      const prompt = improvementPrompt(wish, content)
      const { arrangements, error } = await callFunction('generate-arrangement', {
        types: ['enhance'],
        prompt,
        entity: {},
      })
      // The function can report an error within its answer; throwing it makes the mutation fail
      // and keeps the text as it was.
      if (error) throw refusal(error)
      // One type is asked for, so only the first entry matters. With an empty list this is
      // undefined, which onSuccess treats as no improvement.
      return arrangements[0]?.content
    },
    // An absent or empty answer must not reach onChange, or it would erase the document. It gives
    // a notice instead of an error.
    onSuccess: (improved) => {
      if (improved) onChange(improved)
      showToast(
        improved
          ? { title: t('improve.done', 'Content enhanced with AI') }
          : { kind: 'info', title: t('improve.nothing', 'No enhancements were made') },
      )
    },
    onError: (error) =>
      showToast({ kind: 'error', title: reasonOf(error) || t('improve.failed', 'Failed to enhance content') }),
    meta: { tellsFailure: true },
  })
  return (
    <FormSection
      columns={1}
      title={t('text.title', 'Text')}
      text={t('text.text', 'Gaps such as {{gap}} are filled when a contract is written', { gap: '{{employee_name}}' })}
    >
      <div className="rounded-lg border bg-card">
        <div className="flex items-center border-b p-1.5">
          <DropdownMenu
            trigger={
              <Button size="sm" variant="ghost" icon={Braces}>
                {t('text.gap', 'Insert gap')}
              </Button>
            }
            entries={gaps.map(({ name, label }) => ({
              label,
              // The outer braces are plain text and the inner pair inserts the name, so
              // employee_name becomes {{employee_name}}. Focus comes first, so that people can go
              // on typing in the text after using the menu.
              onSelect: () => editor?.chain().focus().insertContent(`{{${name}}}`).run(),
            }))}
          />
        </div>
        <div className="min-h-64 px-6 py-4 text-base">
          <TextEditor
            label={t('text.title', 'Text')}
            value={content}
            onChange={onChange}
            placeholder={t('text.placeholder', 'Write the document')}
            isReadOnly={improve.isPending}
            onEditor={setEditor}
          />
        </div>
      </div>
      <div className="flex flex-wrap items-end gap-3">
        <div className="min-w-56 flex-1">
          <TextField
            label={t('improve.wish', 'What should be better?')}
            placeholder={t('improve.example', 'Shorter, and in plain words')}
            value={wish}
            onChange={setWish}
          />
        </div>
        <Button icon={Sparkles} loading={improve.isPending} onClick={() => improve.mutate()}>
          {t('improve.open', 'Improve with AI')}
        </Button>
      </div>
    </FormSection>
  )
}
