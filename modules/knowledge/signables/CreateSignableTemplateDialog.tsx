import { queryOptions, useMutation, useQuery } from '@tanstack/react-query'
import { useNavigate } from 'react-router'
import { saveOpenWork } from '~/packages/core/boot/openWork'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { AnswerOf } from '~/packages/db/answerOf'
import { Dialog } from '~/shared/ui/Dialog'
import { EmptyState } from '~/shared/ui/EmptyState'
import { QueryView } from '~/shared/ui/QueryView'
import { findFields, withSignatures } from './fields'
import { templateAddress } from './signables'
import { TemplateDetails, TemplateFields, useTemplateForm, writtenTemplate } from './TemplateForm'
import { useSignables } from './useSignables'

const pageQuery = (workspaceId: string, pageId: string) =>
  queryOptions({
    queryKey: ['signable-page', workspaceId, pageId],
    queryFn: async () => {
      try {
        const { readPageMarkup } = await import('~/modules/knowledge/wiki/export/readPageMarkup')
        // What was written on the page a moment ago may still be on its way.
        await saveOpenWork()
        return await readPageMarkup(workspaceId, pageId)
      } catch (error) {
        console.error('Failed to load content:', error)
        throw error
      }
    },
    enabled: workspaceId !== '',
    // What stands on the page now, and not at the last time.
    gcTime: 0,
    staleTime: Infinity,
  })

type PageMarkup = AnswerOf<typeof pageQuery>

/** Makes a page signable: its text, and the fields that were found in it. */
export function CreateSignableTemplateDialog({ pageId, onClose }: { pageId: string; onClose: () => void }) {
  const { t } = useTranslation('kb')
  const query = useQuery(pageQuery(useWorkspaceId(), pageId))
  if (query.data) return <Found pageId={pageId} page={query.data} onClose={onClose} />
  return (
    <Dialog title={t('signables:makeSignable', 'Make signable')} onClose={onClose}>
      <QueryView
        query={query}
        size="panel"
        errorTitle={t('i18n.failedToLoadPageContent', 'Failed to load page content')}
      >
        {() => <EmptyState size="panel" title={t('signables:pageGone', 'This page is gone, or not open to you')} />}
      </QueryView>
    </Dialog>
  )
}

function Found({ pageId, page, onClose }: { pageId: string; page: PageMarkup; onClose: () => void }) {
  const { t } = useTranslation('signables')
  const navigate = useNavigate()
  const { createTemplate } = useSignables()
  const form = useTemplateForm({
    name: page.title,
    description: '',
    category: 'general',
    require_verification: false,
    default_expiry_days: 30,
    placeholders: findFields(page.html),
  })
  const create = useMutation({
    mutationFn: () => {
      const written = writtenTemplate(form.values)
      return createTemplate({
        ...written,
        html_content: withSignatures(page.html, written.placeholders),
        source_page_id: pageId,
      })
    },
    onSuccess: ({ id }) => void navigate(templateAddress(id), { replace: true }),
    onError: (error) => console.error('Failed to create template:', error),
    meta: { failureTitle: t('notCreated', 'The template could not be created') },
  })
  const notes = [
    page.isRestricted &&
      t(
        'restrictedPage',
        'This page is for certain people. All who write in the wiki will see its text in the template.',
      ),
    page.hasPictures && t('noPictures', 'Images stay on the page: the document holds its text and tables.'),
  ].filter((note) => note !== false)
  return (
    <Dialog
      size="lg"
      title={t('makeSignable', 'Make signable')}
      text={t('makeSignableText', 'People sign it by a link in their email. They need no account.')}
      action={{
        label: t('createTemplate', 'Create template'),
        loading: create.isPending,
        onClick: () => form.check() && create.mutate(),
      }}
      onClose={onClose}
    >
      {notes.map((note) => (
        <p key={note} className="mb-4 rounded-md bg-amber-soft px-3 py-2 text-sm text-amber-text">
          {note}
        </p>
      ))}
      <TemplateDetails form={form} />
      <h3 className="mt-6 mb-1 text-sm font-semibold">{t('fields', 'Fields')}</h3>
      <TemplateFields form={form} />
      <p className="mt-3 text-xs text-muted-foreground">
        {t('fieldsUse', 'Write {{example}} on a page, and it becomes a field here', { example: '{{client_name}}' })}
      </p>
    </Dialog>
  )
}
