import { useMutation, useQuery } from '@tanstack/react-query'
import { Sparkles } from 'lucide-react'
import { useRef, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import type { FunctionAnswer } from '~/packages/db/callFunction'
import { readEdgeFunctionError } from '~/packages/db/backendError'
import { jsonObject } from '~/packages/db/jsonObject'
import { documentTypeKeys, documentTypes, isDocumentType, type DocumentType } from '~/shared/documents/documentTypes'
import { defaultSetId, findTemplateSet, templateOf } from '~/shared/documents/templateSets'
import type { ListedTemplate } from '~/shared/documents/templatesData'
import { withText } from '~/modules/growth/services/documentSource'
import { useForm } from '~/shared/records/useForm'
import { Button } from '~/shared/ui/Button'
import { Dialog } from '~/shared/ui/Dialog'
import { Select } from '~/shared/ui/Select'
import { showToast } from '~/shared/ui/showToast'
import { Tabs } from '~/shared/ui/Tabs'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import { categoryOf, createTemplate, updateTemplate, wholeTemplateQuery, type WholeTemplate } from './templatesHubData'
import { useTemplateHub } from './useTemplateHub'
import { VariableInsertMenu } from './VariableInsertMenu'

type Props = { template?: ListedTemplate; onClose: () => void }

/** Makes a template, by hand or from a wish, or changes one. */
export function TemplateDialog({ template, onClose }: Props) {
  const { data } = useQuery({
    ...wholeTemplateQuery(useWorkspaceId(), template?.id ?? ''),
    enabled: template !== undefined,
  })
  // An empty form over what is stored would overwrite it.
  if (template && !data) return null
  return <TemplateForm template={data ?? undefined} onClose={onClose} />
}

function TemplateForm({ template, onClose }: { template?: WholeTemplate; onClose: () => void }) {
  const { t } = useTranslation('proposals')
  const workspaceId = useWorkspaceId()
  const { refresh } = useTemplateHub()
  const [id] = useState(() => template?.id ?? crypto.randomUUID())
  const stored = template?.template_type ?? template?.document_type
  const { values, change, field, check } = useForm(
    {
      type: (isDocumentType(stored) ? stored : 'proposal') as DocumentType,
      name: template?.name ?? '',
      description: template?.description ?? '',
      html: template?.html_content ?? '',
      prompt: '',
    },
    (typed) => ({
      name: !typed.name.trim() && t('nameless', 'Give it a name'),
      html: !typed.html.trim() && t('empty', 'Write something first'),
    }),
  )
  const { type, html, prompt } = values
  const [mode, setMode] = useState<'ai' | 'paste'>(template ? 'paste' : 'ai')
  const [hasNoPrompt, setNoPrompt] = useState(false)
  const place = useRef<HTMLTextAreaElement>(null)
  const wish = useRef<HTMLTextAreaElement>(null)

  const save = useMutation({
    mutationFn: async () => {
      const fields = {
        name: values.name.trim(),
        description: values.description.trim() || null,
        html_content: html,
        category: categoryOf(type),
        template_type: type,
      }
      if (template) await updateTemplate(id, fields)
      else await createTemplate(workspaceId, id, { ...fields, json_content: { status: 'draft' } })
    },
    onSuccess: async () => {
      if (!template) {
        showToast({
          title: t(
            'templateCreatedAsDraft',
            "Template created as a draft — publish it from Platform Templates when it's ready for your team",
          ),
        })
      }
      await refresh()
      onClose()
    },
    meta: {
      failureTitle: template
        ? t('templateNotUpdated', 'Failed to update template')
        : t('templateNotCreated', 'Failed to create template'),
    },
  })
  const generate = useMutation({
    mutationFn: async () => {
      const body = { prompt: prompt.trim(), documentType: type }
      const { data, error } = await backendClient.functions.invoke<FunctionAnswer<'generate-template'>>(
        'generate-template',
        { body },
      )
      if (error) {
        const { body: said, status } = await readEdgeFunctionError(error)
        if (status === 429) {
          throw new Error(t('rateLimit', 'Rate limit exceeded. Please wait a moment and try again.'))
        }
        const reason = jsonObject(said as never).error
        throw new Error(typeof reason === 'string' ? reason : t('aiGenerationFailed', 'AI generation failed'))
      }
      if (!data?.html) throw new Error(t('noTemplateContent', 'No template content generated'))
      return { html: data.html, isPlain: data.is_plain === true }
    },
    onSuccess: ({ html: written, isPlain }) => {
      change({
        html: withText(templateOf(findTemplateSet(defaultSetId)!, type).html, written),
        name: `AI Generated ${type.charAt(0).toUpperCase()}${type.slice(1)}`,
      })
      setMode('paste')
      showToast({
        title: t('templateGenerated', 'Template generated! Review and customize it.'),
        text: isPlain
          ? t('plainTemplate', 'No AI provider is connected. This is a plain document with your words')
          : undefined,
      })
    },
    onError: (error) => {
      console.error('AI generation error:', error)
      showToast({
        kind: 'error',
        title: error.message || t('aiOrPaste', 'AI generation failed. Please try again or paste HTML manually.'),
      })
    },
    meta: { tellsFailure: true },
  })
  const write = () => {
    setNoPrompt(!prompt.trim())
    if (prompt.trim()) generate.mutate()
    else wish.current?.focus()
  }
  const insert = (variable: string) => {
    const [start, end] = [place.current?.selectionStart ?? html.length, place.current?.selectionEnd ?? html.length]
    change({ html: html.slice(0, start) + variable + html.slice(end) })
  }
  return (
    <Dialog
      size="lg"
      title={template ? t('changeTemplate', 'Edit template') : t('newTemplate', 'New Template')}
      action={{
        label: template ? t('common:saveChanges', 'Save changes') : t('createTemplate', 'Create template'),
        loading: save.isPending,
        onClick: () => check() && save.mutate(),
      }}
      onClose={onClose}
    >
      <div className="grid gap-4">
        <div className="grid gap-4 sm:grid-cols-2">
          <TextField {...field('name')} required label={t('templateName', 'Name')} />
          <Select
            {...field('type')}
            label={t('templateType', 'Kind of document')}
            options={documentTypeKeys.map((key) => ({
              value: key,
              label: t(documentTypes[key].label.key, documentTypes[key].label.english),
            }))}
          />
        </div>
        <TextField {...field('description')} label={t('description', 'Description')} />
        <Tabs
          variant="segmented"
          label={t('templateContent', 'Content')}
          value={mode}
          onChange={setMode}
          tabs={[
            { value: 'ai', label: t('describeIt', 'Describe it') },
            { value: 'paste', label: t('writeIt', 'Write it') },
          ]}
        />
        {mode === 'ai' ? (
          <>
            <Textarea
              {...field('prompt')}
              ref={wish}
              label={t('wish', 'What should it say?')}
              placeholder={t('wishExample', 'A proposal for hotels, with a section on how we work and on delivery')}
              problem={
                hasNoPrompt && !prompt.trim()
                  ? t('describeTemplate', 'Please describe the template you want')
                  : field('html').problem
                    ? t('noContent', 'Have it written first, or write it yourself')
                    : undefined
              }
            />
            <div>
              <Button icon={Sparkles} loading={generate.isPending} onClick={write}>
                {t('writeWithAi', 'Write with AI')}
              </Button>
            </div>
          </>
        ) : (
          <>
            <div>
              <VariableInsertMenu onInsert={insert} />
            </div>
            <Textarea
              {...field('html')}
              ref={place}
              hideLabel
              rows={12}
              label={t('templateContent', 'Content')}
              spellCheck={false}
            />
          </>
        )}
      </div>
    </Dialog>
  )
}
