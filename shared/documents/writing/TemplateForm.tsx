import { copyName } from '~/shared/records/copyNames'
import { useMutation } from '@tanstack/react-query'
import { useEffect, useRef, useState } from 'react'
import { useNavigate } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useUserRole } from '~/packages/core/rights/useUserRole'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { DocumentRecords } from '~/shared/documents/documentValues'
import { findInSource } from '~/shared/documents/documentSource'
import { documentTypes } from '~/shared/documents/documentTypes'
import {
  createTemplate,
  defaultKeyOf,
  keepTemplate,
  makeTemplateDefault,
  templateEditor,
  type WholeTemplate,
} from '~/shared/documents/templateChanges'
import { useTemplateChanges } from '~/shared/documents/useTemplateChanges'
import { Button } from '~/shared/ui/Button'
import { Checkbox } from '~/shared/ui/Checkbox'
import { classes } from '~/shared/ui/classes'
import { LeaveQuestion } from '~/shared/ui/LeaveQuestion'
import { showToast } from '~/shared/ui/showToast'
import { Tabs } from '~/shared/ui/Tabs'
import { LiveTemplate } from './LiveTemplate'
import { TemplateText } from './TemplateText'
import { useTemplateDraft, type TemplateBeginning } from './useTemplateDraft'

type Props = {
  template?: NonNullable<WholeTemplate>
  beginning: TemplateBeginning
  records: DocumentRecords | undefined
  startsAs: 'draft' | 'published'
  /** Somebody wants to close the window, with changes in it. */
  isLeaving: boolean
  onStay: () => void
  onChanged: (isChanged: boolean) => void
  onClose: () => void
}

/** The text of a template beside the page that it makes; on phones one behind the other. */
export function TemplateForm({ template, beginning, records, startsAs, isLeaving, onStay, onChanged, onClose }: Props) {
  const { t } = useTranslation('papers')
  const { isAdmin } = useUserRole()
  const draft = useTemplateDraft(beginning, template?.template_set_id ?? records?.styleId)
  const { values, field, check, isChanged } = draft
  const { save } = useSavedTemplate({ template, beginning, draft, startsAs, onClose })
  const place = useRef<HTMLTextAreaElement>(null)
  const [side, setSide] = useState<'text' | 'preview'>('text')
  useEffect(() => onChanged(isChanged), [isChanged, onChanged])
  const { label } = documentTypes[values.type]
  const type = t(label.key, label.english)
  const [show] = useState(() => (words: string, before: number) => {
    const area = place.current
    const found = area && findInSource(area.value, words, before)
    if (!found) return
    area.focus({ preventScroll: true })
    area.setSelectionRange(...found)
    // Lines wrap, so the place follows from how much of the text stands before it.
    area.scrollTop = (found[0] / area.value.length) * area.scrollHeight - area.clientHeight / 3
  })
  return (
    <>
      <div className="border-b px-4 py-2 lg:hidden">
        <Tabs
          variant="segmented"
          label={t('sides', 'Text and preview')}
          value={side}
          onChange={setSide}
          tabs={[
            { value: 'text', label: t('text', 'Text') },
            { value: 'preview', label: t('preview', 'Preview') },
          ]}
        />
      </div>
      {/* Messages lie over the preview, and never over what is asked here. */}
      <div className="grid min-h-0 flex-1 grid-rows-[minmax(0,1fr)_auto] lg:grid-cols-2">
        <div className={classes('min-h-0 min-w-0 flex-col lg:flex', side === 'text' ? 'flex' : 'hidden')}>
          <TemplateText draft={draft} place={place} isKnown={template !== undefined} />
        </div>
        {/* It scrolls by keys, too. */}
        <section
          // oxlint-disable-next-line jsx-a11y/no-noninteractive-tabindex
          tabIndex={0}
          aria-label={t('preview', 'Preview')}
          className={classes(
            'min-w-0 overflow-y-auto bg-muted p-4 lg:col-start-2 lg:row-span-2 lg:row-start-1 lg:block lg:border-s lg:p-8',
            side === 'preview' ? 'block' : 'hidden',
          )}
        >
          {records && (
            <LiveTemplate
              records={records}
              html={draft.html}
              type={values.type}
              title={values.name || type}
              setId={template?.template_set_id}
              onSelect={show}
            />
          )}
        </section>
        <footer className="flex min-h-14 flex-wrap items-center gap-2 border-t px-4 py-3 sm:px-6">
          {isLeaving ? (
            <>
              <span role="alert" className="me-auto text-sm font-medium">
                {t('common:discardFilled', 'Discard what you filled in?')}
              </span>
              <Button autoFocus onClick={onStay}>
                {t('common:keepEditing', 'Keep editing')}
              </Button>
              <Button variant="danger" onClick={onClose}>
                {t('common:discard', 'Discard')}
              </Button>
            </>
          ) : (
            <>
              {isAdmin && defaultKeyOf(values.type) && (
                <Checkbox
                  {...field('isDefault')}
                  label={t('useAsDefaultFor', 'Use as default: {{type}}', { type })}
                  value={values.isDefault}
                />
              )}
              <span className="ms-auto">
                <Button variant="primary" loading={save.isPending} onClick={() => check() && save.mutateAsync()}>
                  {template ? t('common:saveChanges', 'Save changes') : t('createTemplate', 'Create template')}
                </Button>
              </span>
            </>
          )}
        </footer>
      </div>
      <LeaveQuestion isChanged={isChanged} isSaving={save.isPending || save.isSuccess} />
    </>
  )
}

type Saving = Pick<Props, 'template' | 'beginning' | 'startsAs' | 'onClose'> & {
  draft: ReturnType<typeof useTemplateDraft>
}

/** Stores a template, and then perhaps makes it the default. Each says by itself what failed. */
function useSavedTemplate({ template, beginning, draft, startsAs, onClose }: Saving) {
  const { t } = useTranslation('papers')
  const navigate = useNavigate()
  const workspaceId = useWorkspaceId()
  const { refresh, makeDefault } = useTemplateChanges()
  const [id] = useState(() => template?.id ?? crypto.randomUUID())
  const [copyId] = useState(() => crypto.randomUUID())
  const { values, html } = draft
  const { type } = values
  const [name, description] = [values.name.trim(), values.description.trim() || null]

  /** Answers under which id the text is kept: beside that of a colleague who has changed it meanwhile. */
  async function store(): Promise<string> {
    const fields = { description, html_content: html, category: documentTypes[type].category, template_type: type }
    if (!template) {
      const status = values.isDefault ? 'published' : startsAs
      return createTemplate(workspaceId, id, { ...fields, name, json_content: { status } })
    }
    if (await keepTemplate(id, beginning.html, { html, name, description, type })) return id
    const copy = { ...fields, template_set_id: template.template_set_id, json_content: { status: 'draft' } }
    await createTemplate(workspaceId, copyId, { ...copy, name: copyName(name) })
    showToast({
      kind: 'info',
      title: t('keptAsCopy', 'Your text is kept as a copy'),
      text: t('changedByColleague', 'A colleague has changed the template in the meantime'),
    })
    return copyId
  }
  const save = useMutation({
    mutationFn: async () => {
      const stored = await store()
      const isDefault = values.isDefault && defaultKeyOf(type) !== undefined
      const failure = isDefault
        ? await makeTemplateDefault(workspaceId, stored, type).then(
            () => undefined,
            (error: Error) => error,
          )
        : undefined
      return { stored, isDefault, failure }
    },
    onSuccess: async ({ stored, isDefault, failure }) => {
      if (failure) {
        console.error('Failed to save the default template:', failure)
        showToast({
          kind: 'error',
          title: t('createdNotDefault', 'The template is saved, but it is not the default yet'),
          text: failure.message,
          action: {
            label: t('useAsDefault', 'Use as default'),
            onClick: () => makeDefault.mutate({ id: stored, type }),
          },
        })
      } else if (isDefault) {
        showToast({
          title: t('i18n.templateCreatedAndSetAsDefault', 'Template created and set as the default {{type}} template', {
            type,
          }),
        })
      } else if (!template) {
        showToast({
          title: t('i18n.templateCreatedSuccessfully', 'Template created successfully'),
          text:
            startsAs === 'draft' ? t('isDraft', 'It is a draft. Publish it when it is ready for your team') : undefined,
        })
      }
      await refresh()
      onClose()
      if (!template) void navigate(templateEditor(stored))
    },
    onError: (error) => console.error('Failed to create template:', error),
    meta: {
      failureTitle: template
        ? t('notUpdated', 'Failed to update template')
        : t('i18n.failedToCreateTemplate', 'Failed to create template'),
    },
  })
  return { save }
}
