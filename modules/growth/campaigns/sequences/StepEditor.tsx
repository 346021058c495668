import type { Editor } from '@tiptap/core'
import { useQuery } from '@tanstack/react-query'
import { FileCode, LayoutTemplate, PenLine } from 'lucide-react'
import { Suspense, useRef } from 'react'
import { FromDriveButton } from '~/modules/files/services/drives/FromDriveButton'
import { InsertFieldMenu } from '~/modules/growth/campaigns/composer/InsertFieldMenu'
import { AddPictureButton, storeMailPicture } from '~/modules/growth/campaigns/mailPictures'
import { MailPreview, type Reader } from '~/modules/growth/campaigns/MailPreview'
import { templateChoicesQuery } from '~/modules/growth/campaigns/templates/templatesData'
import { useNumber } from '~/modules/growth/services/useNumber'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { escapeMarkup } from '~/packages/core/escapeMarkup'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { Json } from '~/packages/db/database.types'
import { chooseFile } from '~/shared/files/chooseFile'
import { FileDropArea } from '~/shared/files/FileDropArea'
import { htmlToText } from '~/shared/markup/htmlToText'
import { Button } from '~/shared/ui/Button'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { Skeleton } from '~/shared/ui/Skeleton'
import { TextField } from '~/shared/ui/TextField'
import { htmlOf, type Step } from './sequences'

const TextEditor = lazyPart(() => import('~/shared/writing/TextEditor').then((file) => file.TextEditor))

type Props = {
  step: Step
  readers: Reader[]
  /** How many are in the running sequence and have not got this mail. */
  ahead?: number
  onChange: (changes: Partial<Step>) => void
  onFiles: (files: File[]) => void
  disabled: boolean
}

/** Typed text in the paragraphs that the editor knows. */
const paragraphsOf = (text: string) =>
  text
    .split(/\n{2,}/)
    .filter((part) => part.trim())
    .map((part) => `<p>${escapeMarkup(part.trim()).replaceAll('\n', '<br>')}</p>`)
    .join('')

/** One mail of a sequence. A design from a file is shown, all other text is written here. */
export function StepEditor({ step, readers, ahead = 0, onChange, onFiles, disabled }: Props) {
  const { t } = useTranslation('sequences')
  const workspaceId = useWorkspaceId()
  const { number } = useNumber()
  const editor = useRef<Editor>(null)
  const isDesigned = step.bodyFormat === 'html' && step.jsonContent === null && step.body !== ''
  const write = () => onChange({ body: htmlToText(step.body), bodyFormat: 'text', jsonContent: null })
  return (
    <FileDropArea isOn={!disabled} onFiles={onFiles}>
      <div className="grid grid-cols-1 gap-4 p-4">
        <TextField
          label={t('stepName', 'Name of this mail')}
          help={t('stepNameHelp', 'Only your team sees it')}
          autoComplete="off"
          maxLength={200}
          disabled={disabled}
          value={step.name}
          onChange={(name) => onChange({ name })}
        />
        <div data-field="subject">
          <TextField
            label={t('marketing:subject', 'Subject')}
            autoComplete="off"
            maxLength={500}
            disabled={disabled}
            value={step.subject}
            onChange={(subject) => onChange({ subject })}
          />
        </div>
        {isDesigned ? (
          <>
            <MailPreview subject={step.subject} html={htmlOf(step)} readers={readers} />
            {!disabled && (
              <Button icon={PenLine} onClick={write}>
                {t('writeInstead', 'Write text instead')}
              </Button>
            )}
          </>
        ) : (
          <div className="min-w-0">
            <div className="mb-1 flex h-6 items-center justify-between">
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
                  key={step.id}
                  label={t('marketing:message', 'Message')}
                  isReadOnly={disabled}
                  storePicture={(file) => storeMailPicture(workspaceId, file)}
                  value={step.bodyFormat === 'html' ? step.body : paragraphsOf(step.body)}
                  onEditor={(next) => {
                    editor.current = next
                  }}
                  onChange={(body) =>
                    onChange({ body, bodyFormat: 'html', jsonContent: (editor.current?.getJSON() ?? {}) as Json })
                  }
                />
              </Suspense>
            </div>
          </div>
        )}
        {!disabled && (
          <div className="flex flex-wrap gap-2">
            <TemplateMenu onChoose={onChange} subject={step.subject} />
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
        {ahead > 0 && (
          <p className="text-xs text-muted-foreground">
            {t('ahead', {
              defaultValue_one: 'One person has this mail ahead and gets it as it is saved then.',
              defaultValue_other: '{{number}} people have this mail ahead and get it as it is saved then.',
              count: ahead,
              number: number(ahead),
            })}
          </p>
        )}
      </div>
    </FileDropArea>
  )
}

type MenuProps = { subject: string; onChoose: (changes: Partial<Step>) => void }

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
