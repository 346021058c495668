/*
 * Loads the stored details of a template, lets them be edited in a form, and saves them in up to
 * three steps. The outer component shows loading and failure and mounts the form only once details
 * are there, because the form copies them into its own state at the start. Saving writes the words
 * and rules first, then on request the text of the open document, and last the published state
 * where that is needed. After success the cached template queries are invalidated and the dialog
 * closes.
 */
import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { fetchDesignProject } from '~/modules/create/services/fetchDesignProject'
import { saveDesign } from '~/modules/create/services/store/saveDesign'
import { bodyOf } from '~/modules/documents/screen/storedDocument'
import { normalizePageSettings } from '~/shared/writing/document/pageSettings'
import { saveOpenWork } from '~/packages/core/boot/openWork'
import { parsePermissionPreset } from '~/packages/core/documents/permissionPreset'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import { callFunction } from '~/packages/db/callFunction'
import type { CanvasTemplate } from '~/shared/drawing/templates/canvasTemplate'
import { type TemplateWords, TemplateWordsForm, writtenWords } from '~/shared/drawing/templates/TemplateWordsForm'
import { useForm } from '~/shared/records/useForm'
import { Dialog } from '~/shared/ui/Dialog'
import { QueryView } from '~/shared/ui/QueryView'
import { showToast } from '~/shared/ui/showToast'
import { Switch } from '~/shared/ui/Switch'
import { LookRules } from './LookRules'

type Props = {
  template: Pick<CanvasTemplate, 'id' | 'name'>
  /** The document whose text can take the place of that in the template. */
  documentId?: string
  onClose: () => void
}

/**
 * Exactly one row is expected: a missing one rejects like any other database error, so the query
 * fails instead of giving empty details.
 */
const detailsOf = async (id: string) => {
  const { data } = await backendClient
    .from('design_templates')
    .select('name, description, category, tags, status, permissions')
    .eq('id', id)
    .single()
    .throwOnError()
  return data
}
/**
 * Taken from the query itself, so a column added to the select reaches the form's types without a
 * second list.
 */
type Details = Awaited<ReturnType<typeof detailsOf>>

/** Puts what is written in a document into a template, as its newest version. */
async function replaceText(templateId: string, documentId: string): Promise<void> {
  // Has to finish before the reads below, since they fetch stored projects and not what stands in
  // the editor.
  await saveOpenWork()
  const [template, document] = await Promise.all([
    fetchDesignProject(templateId, true),
    fetchDesignProject(documentId, true),
  ])
  // Checked before anything is written, so a project that could not be read leaves the template's
  // text as it was.
  if (!template || !document) throw new Error('The text could not be read')
  const body = bodyOf(document)
  const page_settings = normalizePageSettings(body.page_settings)
  // The template is the target and only the body comes from the document. The same normalized page
  // settings go into the body and into the separate last argument.
  const { outcome } = await saveDesign(template, { ...body, page_settings }, { page_settings })
  // Other outcomes are returned rather than thrown; turning them into an error makes the whole
  // save count as failed.
  if (outcome !== 'saved') throw new Error('The text could not be stored')
}

/** What is said of a template, what it allows, and whether colleagues have it. */
export function EditTextTemplate(props: Props) {
  const { t } = useTranslation('editor')
  // With a gcTime of 0 the details leave the cache once the dialog is gone, so opening it again
  // starts the form from freshly loaded values and not from old ones.
  const details = useQuery({
    queryKey: ['template-content', props.template.id, 'details'],
    queryFn: () => detailsOf(props.template.id),
    gcTime: 0,
  })
  if (details.data) return <OpenedDetails {...props} details={details.data} />
  return (
    <Dialog title={t('textTemplates.settings', 'Template settings')} onClose={props.onClose}>
      <QueryView
        query={details}
        size="panel"
        errorTitle={t('templates:notShown', 'This template could not be loaded')}
        skeleton={<div aria-hidden className="h-80 animate-skeleton rounded-md bg-muted" />}
      >
        {() => null}
      </QueryView>
    </Dialog>
  )
}

function OpenedDetails({ template, documentId, onClose, details }: Props & { details: Details }) {
  const { t } = useTranslation('editor')
  const queryClient = useQueryClient()
  const isPublished = details.status === 'published'
  // Columns that are null become empty values here, since the form works with strings and a list.
  const first: TemplateWords = {
    name: details.name,
    description: details.description ?? '',
    category: details.category ?? '',
    tags: details.tags ?? [],
    publish: isPublished,
  }
  const form = useForm(first)
  const [rules, setRules] = useState(() => parsePermissionPreset(details.permissions))
  const [replaces, setReplaces] = useState(false)
  const { id } = template
  const save = useMutation({
    mutationFn: async () => {
      // An emptied name falls back to the stored one, so a template can't lose its name here.
      const { name, ...words } = writtenWords(form.values)
      const restrictions = { preset: rules.preset, atoms: Object(rules.atoms) }
      await callFunction('save-template', { id, name: name || details.name, ...words, restrictions })
      // Runs after the words are stored: if it throws, those stay saved, publishing is skipped and
      // the dialog remains open.
      if (replaces && documentId) await replaceText(id, documentId)
      // Switching a draft to published calls this, and so does a new text in a template that stays
      // published. A draft that gets a new text and stays a draft skips it.
      const { publish } = form.values
      // What is published is what colleagues get, so a new text is published with it.
      if (publish !== isPublished || (publish && replaces)) await callFunction('save-template', { id, publish })
    },
    onSuccess: () => {
      void queryClient.invalidateQueries({ queryKey: ['templates'] })
      // Matches by prefix, so it also covers the details query above, whose key goes on after the
      // id.
      void queryClient.invalidateQueries({ queryKey: ['template-content', id] })
      void queryClient.invalidateQueries({ queryKey: ['publish-status', id] })
      showToast({ title: t('i18n.templateSaved', 'Template saved') })
      onClose()
    },
    meta: { failureTitle: t('i18n.failedToSaveTemplate', 'Failed to save template') },
  })
  return (
    <Dialog
      title={t('textTemplates.settings', 'Template settings')}
      onClose={onClose}
      action={{ label: t('common:saveChanges', 'Save changes'), loading: save.isPending, onClick: () => save.mutate() }}
    >
      <TemplateWordsForm form={form}>
        <LookRules value={rules} onChange={setRules} />
        {documentId && documentId !== id && (
          <Switch
            label={t('textTemplates.replace', 'Replace its text with that of the open document')}
            help={t('textTemplates.replaceHelp', 'Documents that were made from it stay as they are')}
            value={replaces}
            onChange={setReplaces}
          />
        )}
      </TemplateWordsForm>
    </Dialog>
  )
}
