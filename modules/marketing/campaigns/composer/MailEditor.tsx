import { useQuery } from '@tanstack/react-query'
import type { Editor } from '@tiptap/core'
import { FileCode, LayoutTemplate, PenLine } from 'lucide-react'
import { Suspense, useRef, type ReactNode } from 'react'
import { FromDriveButton } from '~/modules/files/services/drives/FromDriveButton'
import { AddPictureButton, storeMailPicture } from '~/modules/marketing/campaigns/mailPictures'
import { InsertFieldMenu } from '~/modules/growth/services/InsertFieldMenu'
import { templateChoicesQuery } from '~/modules/growth/services/mailTemplates'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { textToHtml } from '~/packages/core/markup/textToHtml'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { Json } from '~/packages/db/database.types'
import { chooseFile } from '~/shared/files/chooseFile'
import { FileDropArea } from '~/shared/files/FileDropArea'
import { textOf } from '~/packages/core/markup/textOf'
import { Button } from '~/shared/ui/Button'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { Skeleton } from '~/shared/ui/Skeleton'
import { TextField } from '~/shared/ui/TextField'
import { isDesigned, type MailBody } from './mailBody'
import { UnknownFields } from './UnknownFields'

const TextEditor = lazyPart(() => import('~/shared/writing/TextEditor').then((file) => file.TextEditor))

type Written = MailBody & { subject: string }
type Props = {
  mail: Written
  onChange: (changes: Partial<Written>) => void
  /** An HTML file that becomes the mail. */
  onFiles: (files: File[]) => void
  disabled?: boolean
  /** Stands in place of the text where a mail was designed elsewhere. */
  designed: ReactNode
}

/** Subject and text of a mail to many, of campaigns as of sequences. A finished design is shown, all other text is written here. */
export function MailEditor({ mail, onChange, onFiles, disabled = false, designed }: Props) {
  const { t } = useTranslation('sequences')
  const workspaceId = useWorkspaceId()
  const editor = useRef<Editor>(null)
  const write = () => onChange({ body: textOf(mail.body), bodyFormat: 'text', jsonContent: null })
  return (
    <FileDropArea isOn={!disabled} onFiles={onFiles}>
      <div className="grid grid-cols-1 gap-4">
        <Subject value={mail.subject} onChange={(subject) => onChange({ subject })} disabled={disabled} />
        {isDesigned(mail) ? (
          <>
            {designed}
            <UnknownFields html={mail.body} />
            {!disabled && (
              <Button icon={PenLine} onClick={write}>
                {t('writeInstead', 'Write text instead')}
              </Button>
            )}
          </>
        ) : (
          <div className="min-w-0">
            <div className="mb-1 flex min-h-6 flex-wrap items-center justify-between gap-x-2">
              <span className="text-sm font-medium">{t('marketing:message', 'Message')}</span>
              {!disabled && (
                <span className="flex items-center">
                  <AddPictureButton editor={editor} />
                  <InsertFieldMenu
                    onInsert={(token) => void editor.current?.chain().focus().insertContent(token).run()}
                  />
                </span>
              )}
            </div>
            <div
              data-field="body"
              className="min-h-64 rounded-md border border-input bg-card px-3 py-2 text-base focus-within:border-primary"
            >
              <Suspense fallback={<Skeleton />}>
                <TextEditor
                  label={t('marketing:message', 'Message')}
                  isReadOnly={disabled}
                  storePicture={(file) => storeMailPicture(workspaceId, file)}
                  value={mail.bodyFormat === 'html' ? mail.body : textToHtml(mail.body)}
                  onEditor={(next) => {
                    editor.current = next
                  }}
                  onChange={(body) =>
                    onChange({ body, bodyFormat: 'html', jsonContent: (editor.current?.getJSON() ?? {}) as Json })
                  }
                />
              </Suspense>
            </div>
            <UnknownFields html={mail.body} />
          </div>
        )}
        {!disabled && (
          <div className="flex flex-wrap gap-2">
            <TemplateMenu onChoose={onChange} subject={mail.subject} />
            <Button
              variant="ghost"
              size="sm"
              icon={FileCode}
              onClick={() => chooseFile('.html,.htm', (file) => onFiles([file]))}
            >
              {t('useFile', 'Use an HTML file')}
            </Button>
            <FromDriveButton accept=".html,.htm" onFiles={onFiles} />
          </div>
        )}
      </div>
    </FileDropArea>
  )
}

type SubjectProps = { value: string; onChange: (text: string) => void; disabled: boolean }

/** With a menu that puts words of the reader where the cursor stands. */
function Subject({ value, onChange, disabled }: SubjectProps) {
  const { t } = useTranslation('marketing')
  const box = useRef<HTMLDivElement>(null)
  const insert = (token: string) => {
    const field = box.current?.querySelector('input')
    const start = field?.selectionStart ?? value.length
    onChange(value.slice(0, start) + token + value.slice(field?.selectionEnd ?? start))
    // After the menu has given the focus back.
    requestAnimationFrame(() => {
      field?.focus()
      field?.setSelectionRange(start + token.length, start + token.length)
    })
  }
  return (
    <div ref={box} data-field="subject" className="relative">
      <TextField
        label={t('subject', 'Subject')}
        autoComplete="off"
        maxLength={500}
        disabled={disabled}
        value={value}
        onChange={onChange}
      />
      {!disabled && (
        <span className="absolute end-0 -top-1">
          <InsertFieldMenu onInsert={insert} isSubject />
        </span>
      )}
      <UnknownFields subject={value} />
    </div>
  )
}

type MenuProps = { subject: string; onChoose: (changes: Partial<Written>) => void }

/** Begins the mail with a template. A written subject stays. */
function TemplateMenu({ subject, onChoose }: MenuProps) {
  const { t } = useTranslation('sequences')
  const { data: templates = [] } = useQuery(templateChoicesQuery(useWorkspaceId()))
  if (templates.length === 0) return null
  return (
    <DropdownMenu
      trigger={
        <Button variant="ghost" size="sm" icon={LayoutTemplate}>
          {t('useTemplate', 'Use a template')}
        </Button>
      }
      entries={templates.map(({ name, subject_template, body_template_html }) => ({
        label: name,
        onSelect: () =>
          onChoose({
            subject: subject.trim() ? subject : subject_template,
            body: body_template_html,
            bodyFormat: 'html',
            jsonContent: {},
          }),
      }))}
    />
  )
}
