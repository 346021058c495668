import { colon } from '~/packages/core/languages/colon'
import { logFile } from '~/modules/create/services/logEditorAuditEvent'
import { askToHandOut, opensForm } from '~/modules/create/services/projects/askToHandOut'
import type { ListedProject } from '~/modules/create/services/projects/listedProject'
import { projectOffer } from '~/shared/editor/projects/projectOffer'
import { translations } from '~/packages/core/translations'
import { createObservable } from '~/shared/editor/observable'
import { saveFiles } from '~/shared/files/saveFiles'
import type { Packing, ProjectFile } from '~/shared/nav/feature'
import { showToast } from '~/shared/ui/showToast'
import { refusal } from '~/packages/db/backendError'
import { CollectionExporter, type CollectionProgress } from './CollectionExporter'
import { collectFiles, type LeftOut } from './collectFiles'
import { downloadCollectionZip } from './downloadCollectionZip'

type Project = Pick<ListedProject, 'id' | 'name' | 'kind' | 'template_rules'>
type Collection = { projects: Project[]; name: string; workspaceId: string }

const mostNamed = 5

function tellLeftOut(leftOut: LeftOut<Project>[]): void {
  if (leftOut.length === 0) return
  const { t } = translations
  const words = {
    slow: t('projects:tookTooLong', 'It took too long'),
    empty: t('projects:nothingInIt', 'There is nothing in it'),
    failed: t('projects:notPrepared', 'It could not be prepared'),
  }
  const lines = leftOut
    .slice(0, mostNamed)
    .map(({ project, why, refusal: said }) => `${project.name}${colon()}${said ?? words[why]}`)
  const others = leftOut.length - lines.length
  if (others > 0) lines.push(t('files:andOthers', 'and {{count}} more', { count: others }))
  showToast({
    kind: 'error',
    isBackground: true,
    title: t('projects:leftOut', {
      defaultValue_one: '{{count}} project was left out',
      defaultValue_other: '{{count}} projects were left out',
      count: leftOut.length,
    }),
    text: lines.join('\n'),
  })
}

/** Saves several projects as one file, each in the usual form of its kind, while the person goes on. */
export async function exportCollection({ projects, name, workspaceId }: Collection): Promise<void> {
  const { t } = translations
  const { addCard, removeToast } = await import('~/shared/ui/Toaster')
  const id = crypto.randomUUID()
  const cancelling = new AbortController()
  const progress = createObservable<CollectionProgress>({ done: 0, total: projects.length, name: '' })
  addCard(id, <CollectionExporter progress={progress} onCancel={() => cancelling.abort()} />)

  const make = async (project: Project, packing: Packing): Promise<ProjectFile[] | null> => {
    const offer = projectOffer(project.kind)
    const rules = project.template_rules
    const form = offer?.forms.find((one) => opensForm(rules, one)) ?? offer?.forms[0]
    if (!offer || !form) throw refusal(t('projects:notDownloadable', 'It cannot be downloaded yet'))
    await askToHandOut(project, 'download', form)
    const download = await offer.download()
    const files = await download({ ...project, workspaceId }, form.id, packing)
    if (files?.length) logFile('exported', project, form.id)
    return files
  }
  try {
    const { files, leftOut } = await collectFiles(projects, make, {
      signal: cancelling.signal,
      onProgress: (done, next) => progress.set({ done, total: projects.length, name: next.name }),
    })
    progress.set({ done: projects.length, total: projects.length, name: '' })
    if (projects.length === 1) await saveFiles(files)
    else await downloadCollectionZip(files, name)
    tellLeftOut(leftOut)
  } catch (error) {
    if (cancelling.signal.aborted) return
    console.warn('[projects] The collection could not be saved:', error)
    showToast({
      kind: 'error',
      isBackground: true,
      title: t('projects:nothingDownloaded', 'The projects could not be downloaded'),
    })
  } finally {
    removeToast(id)
  }
}
