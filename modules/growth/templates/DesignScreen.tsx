import { useMutation, useQuery } from '@tanstack/react-query'
import { Redo2, Undo2 } from 'lucide-react'
import { lazy, Suspense, useRef, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useNavigate, useParams } from 'react-router'
import { joined, sourceOf } from '~/shared/documents/documentSource'
import { useWorkspaceBranding } from '~/packages/core/workspace/useWorkspaceBranding'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { BuilderHandle } from '~/shared/builder/PageBuilder'
import { buildBrandStyleBlock, resolveBrandStyle } from '~/shared/documents/brandStyle'
import { pictureAddress } from '~/shared/documents/safeValue'
import {
  createTemplate,
  keepTemplate,
  wholeTemplateQuery,
  type WholeTemplate,
} from '~/shared/documents/templateChanges'
import { useTemplateChanges } from '~/shared/documents/useTemplateChanges'
import { RecordView } from '~/shared/records/RecordView'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'
import { LeaveQuestion } from '~/shared/ui/LeaveQuestion'
import { showToast } from '~/shared/ui/showToast'
import { Skeleton } from '~/shared/ui/Skeleton'
import { usePageTitle } from '~/shared/ui/usePageTitle'
import { BackToList } from '~/shared/ui/BackToList'
import { templateList } from './templateList'
import { useBlocks } from './useBlocks'

const PageBuilder = lazy(() => import('~/shared/builder/PageBuilder'))

/** A template in the visual editor. */
export function DesignScreen() {
  const { t } = useTranslation('proposals')
  const { id = '' } = useParams()
  return (
    <RecordView
      query={useQuery({ ...wholeTemplateQuery(useWorkspaceId(), id), staleTime: 0, refetchOnWindowFocus: false })}
      failed={t('templateFailed', 'This template could not be loaded')}
      missing={t('templateMissing', 'This template no longer exists, or you do not have access')}
      list={templateList}
    >
      {(template) => <Design key={template.id} template={template} />}
    </RecordView>
  )
}

const rulesIn = (markup: string) =>
  [...markup.matchAll(/<style[^>]*>([^]*?)<\/style>/gi)].map(([, css]) => css).join('\n')

function Design({ template }: { template: WholeTemplate }) {
  const { t } = useTranslation('proposals')
  const navigate = useNavigate()
  const builder = useRef<BuilderHandle>(null)
  const blocks = useBlocks()
  const workspaceId = useWorkspaceId()
  const { refresh } = useTemplateChanges()
  const { branding } = useWorkspaceBranding()
  // What a colleague saves meanwhile does not change the page under one's hands.
  const [was] = useState(template.html_content ?? '')
  const [source] = useState(() => sourceOf(was))
  const [copyId] = useState(() => crypto.randomUUID())
  const [name, setName] = useState(template.name)
  const [isReady, setReady] = useState(false)
  const [isChanged, setChanged] = useState(false)
  usePageTitle(template.name)
  const style = resolveBrandStyle(branding, template.template_set_id ?? undefined)
  const logo = pictureAddress(style.logo.url)
  const css = [
    rulesIn(buildBrandStyleBlock(style)),
    rulesIn(source.before),
    logo && `img.logo{content:url("${logo}")}`,
  ].join('\n')
  const save = useMutation({
    mutationFn: async () => {
      const page = builder.current?.read()
      if (!page) throw new Error(t('notReady', 'The page is still loading'))
      const html = joined({ ...source, text: page.html })
      if (await keepTemplate(template.id, was, { html, state: { gjsProject: page.project }, name: name.trim() })) return
      const { description, category, template_type, document_type, template_set_id } = template
      const same = { description, category, template_type: template_type ?? document_type, template_set_id }
      const json_content = { status: 'draft', gjsProject: page.project }
      const copy = { ...same, name: `${name.trim() || template.name} (Copy)`, html_content: html, json_content }
      await createTemplate(workspaceId, copyId, copy)
      showToast({
        kind: 'info',
        title: t('keptAsCopy', 'Your design is kept as a copy'),
        text: t('changedByColleague', 'A colleague has changed the template meanwhile'),
      })
    },
    onSuccess: async () => {
      setChanged(false)
      await refresh()
      void navigate(templateList.href)
    },
    meta: { failureTitle: t('templateNotUpdated', 'Failed to update template') },
  })
  return (
    <main className="flex min-h-0 min-w-0 flex-1 flex-col bg-card [--ground:hsl(var(--card))]">
      <header className="flex h-14 shrink-0 items-center gap-2 border-b px-4 md:px-6">
        <BackToList href={templateList.href} label={t('toTemplates', 'Go to the templates')} />
        <input
          aria-label={t('templateName', 'Name')}
          value={name}
          onChange={(event) => {
            setName(event.target.value)
            setChanged(true)
          }}
          className="heading min-w-0 flex-1 truncate rounded-sm bg-transparent px-1 text-xl outline-none hover:bg-hover focus-visible:ring-2 focus-visible:ring-ring"
        />
        <IconButton icon={Undo2} label={t('common:undo', 'Undo')} onClick={() => builder.current?.undo()} />
        <IconButton icon={Redo2} label={t('common:redo', 'Redo')} onClick={() => builder.current?.redo()} />
        <Button variant="primary" disabled={!isReady} loading={save.isPending} onClick={() => save.mutate()}>
          {t('common:save', 'Save')}
        </Button>
      </header>
      <Suspense fallback={<Skeleton rows={12} />}>
        <PageBuilder
          ref={builder}
          html={source.text}
          css={css}
          className={/class="(zorvex-doc[^"]*)"/.exec(source.before)?.[1]}
          blocks={blocks}
          onReady={() => setReady(true)}
          onChange={() => setChanged(true)}
        />
      </Suspense>
      <LeaveQuestion isChanged={isChanged} isSaving={save.isPending || save.isSuccess} />
    </main>
  )
}
