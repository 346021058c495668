/*
 * Opens a customer template in the document editor, or explains why it can't be opened there. The
 * loaded template is first tested for a layout of its own: without one it is wrapped as a stored
 * document and handed to the editor, with one it is offered as a copy or in its design view.
 * Loading, failure and a missing template share the opening frame. The right to contribute to
 * sales decides whether the text can be changed and whether a copy is offered.
 */
import { useMutation, useQuery } from '@tanstack/react-query'
import { FileX2, PaintbrushVertical } from 'lucide-react'
import { useState } from 'react'
import { useNavigate } from 'react-router'
import { OpeningEditor } from '~/modules/create/services/access/OpeningEditor'
import { OpenedDocument } from '~/modules/documents/screen/OpenedDocument'
import { projectWithoutRow } from '~/modules/create/services/access/storedProject'
import type { StoredDocument } from '~/modules/documents/screen/storedDocument'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { failureText } from '~/shared/notices/showFailure'
import { useSavedId } from '~/shared/editor/saving/lastSaves'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { ErrorState } from '~/shared/ui/ErrorState'
import { showToast } from '~/shared/ui/showToast'
import { endsIntoRows } from './plainText'
import { businessTemplateQuery, copyAsText, isDesigned, storeBusinessTemplate } from './businessTemplate'

/**
 * Serves both as the editor's way back and, with an id behind it, as the address of a template's
 * design.
 */
const back = '/customers/templates'

/** A template for customers, written as a text. One that was designed goes on as a copy, since its layout would be lost here. */
export function EditedBusinessTemplate({ id }: { id: string }) {
  const { t } = useTranslation('editor')
  const navigate = useNavigate()
  const workspaceId = useWorkspaceId()
  const { canAccess, isLoading } = useModuleAccess()
  const opened = useQuery(businessTemplateQuery(useSavedId(id)))
  // Chosen once, so that a second try after a failure uses the same id, and the redirect after
  // success leads to the copy that was made.
  const [copyId] = useState(() => crypto.randomUUID())
  const copy = useMutation({
    mutationFn: () => (opened.data ? copyAsText(copyId, opened.data) : Promise.resolve()),
    onSuccess: () => void navigate(`/create/document-editor?business=${copyId}`, { replace: true }),
    meta: { failureTitle: t('textTemplates.notCopied', 'The template could not be copied') },
  })
  const { data: template } = opened
  const canChange = canAccess('sales', 'contribute')
  // Waits for the rights too: the editor below keeps the first document it is given, so a
  // `can_edit` worked out too early would stick. Standing before the error state, this also keeps
  // the text open when a later fetch fails.
  if (template && !isLoading && !isDesigned(template)) {
    const tellRefusal = (error: unknown) =>
      showToast({
        id: `template-not-saved-${id}`,
        kind: 'error',
        title: t('docEditor.templateSaveFailed', 'Failed to save template'),
        text: failureText(error),
      })
    // Gives the template the shape of a stored project, with the text made from its HTML; a
    // template without any starts from an empty string.
    const stored: StoredDocument = {
      project: { ...projectWithoutRow('document', id, template.workspace_id, template.name), can_edit: canChange },
      body: { content: endsIntoRows(template.html_content ?? ''), name: template.name },
      store: storeBusinessTemplate(template, tellRefusal),
    }
    // The key holds the time of the last load, so a reload that brings data mounts the editor anew
    // with it. Without that the first text would stay on screen.
    return (
      <OpenedTemplate
        key={`${id} ${opened.dataUpdatedAt}`}
        stored={stored}
        isReadOnly={!canChange}
        onReload={() => void opened.refetch()}
      />
    )
  }
  // Undefined data means that nothing has loaded yet and shows the bare frame, while null means
  // that there is no such template.
  return (
    <OpeningEditor>
      {opened.isError && (
        <ErrorState
          title={t('templates:notOpened', 'The template could not be opened')}
          text={failureText(opened.error)}
          onRetry={() => void opened.refetch()}
        />
      )}
      {template === null && (
        <EmptyState
          icon={FileX2}
          title={t('projects:noTemplate', 'This template does not exist')}
          text={t('projects:noTemplateText', 'It was deleted or belongs to another workspace.')}
        />
      )}
      {template && !isLoading && (
        <EmptyState
          icon={PaintbrushVertical}
          title={t('textTemplates.designed', '“{{name}}” has a layout of its own', { name: template.name })}
          text={t(
            'textTemplates.designedText',
            'Here it would lose that. Change it where it was designed, or continue with a copy of its words.',
          )}
          actions={
            <>
              <Button onClick={() => void navigate(`${back}/${id}`)}>
                {t('textTemplates.openDesign', 'Open its design')}
              </Button>
              {canChange && workspaceId === template.workspace_id && (
                <Button variant="primary" loading={copy.isPending} onClick={() => copy.mutate()}>
                  {t('textTemplates.copyWords', 'Continue with a copy')}
                </Button>
              )}
            </>
          }
        />
      )}
    </OpeningEditor>
  )
}

type Opened = { stored: StoredDocument; isReadOnly: boolean; onReload: () => void }

/** What belongs to a project, such as sharing and versions, is not there for a template of customers. */
function OpenedTemplate({ stored: first, isReadOnly, onReload }: Opened) {
  // The parent builds a new object on each render; keeping the first gives the editor one steady
  // document and store until the key changes.
  const [stored] = useState(first)
  return (
    <OpenedDocument
      stored={stored}
      kind="document"
      backHref={back}
      nameEntries={[]}
      isReadOnly={isReadOnly}
      isGuest
      onReload={onReload}
    />
  )
}
