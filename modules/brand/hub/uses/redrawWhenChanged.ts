import type { QueryClient } from '@tanstack/react-query'
import { projectOffer } from '~/shared/editor/projects/projectOffer'
import { keepVersionThumbnail, persistThumbnailViaApi } from '~/shared/editor/thumbnails/storeThumbnail'
import { findVersion, readVersionPages } from '~/shared/editor/versions/versionsData'
import { getCurrentWorkspaceId } from '~/packages/core/workspace/currentWorkspace'
import { backendClient } from '~/packages/db/backendClient'
import { callFunction } from '~/packages/db/callFunction'
import { drawPagePicture } from '~/shared/drawing/page/drawPagePicture'
import { loadDesignById } from '~/shared/editor/projects/loadDesignById'
import { isOnCanvas } from '~/shared/editor/projects/projectKinds'
import { publishAgain } from '~/modules/websites/services/publishAgain'
import { outcomesQuery } from './outcomes'

const pause = 2000
const wait = () => new Promise((resolve) => setTimeout(resolve, pause))

async function redraw(id: string, versionNumber: number): Promise<void> {
  const [design, version] = await Promise.all([loadDesignById(id), findVersion(id, versionNumber)])
  const [page] = design && version ? await readVersionPages({ ...design, updated_at: version.created_at }, version) : []
  if (!design || !page) return
  await keepVersionThumbnail({ ...design, versionNumber }, await drawPagePicture(page))
  // Whoever looks through the templates sees a published one as it is now.
  const { data: isPublished } = await backendClient
    .from('workspace_design_projects')
    .select('id')
    .match({ id, book_type: 'template', status: 'published', has_unpublished_changes: false })
    .maybeSingle()
  if (isPublished) await callFunction('save-template', { id, publish: true })
}

/** Films, websites and the like have no pages to draw here: whoever offers them draws them. */
async function redrawOther(id: string, kind: string): Promise<void> {
  const picture = await (await projectOffer(kind)?.picture?.())?.(id)
  if (picture) await persistThumbnailViaApi(id, picture, getCurrentWorkspaceId())
}

/**
 * Gives designs that the server changed a new picture for lists, and visitors the websites among them, as it cannot draw them
 * itself. `icon` is that of the company.
 */
export async function redrawWhenChanged(jobId: string, queryClient: QueryClient, icon: string): Promise<void> {
  let done = 0
  for (let isRunning = true; isRunning;) {
    // oxlint-disable-next-line no-await-in-loop -- each look comes after a pause
    await wait()
    // oxlint-disable-next-line no-await-in-loop
    const job = await queryClient.fetchQuery({ ...outcomesQuery(jobId), staleTime: 0 }).catch(() => undefined)
    isRunning = job?.status === 'running'
    const changed = (job?.outcomes.slice(done) ?? []).filter(({ after, portal }) => after && !portal)
    // What the world sees comes first.
    for (const outcome of changed.toSorted((one, other) => Number(other.isAhead ?? 0) - Number(one.isAhead ?? 0))) {
      const { id, kind = 'design', after = 0, isAhead } = outcome
      const follow = async () => {
        if (isAhead && kind === 'website') await publishAgain(outcome, icon, queryClient)
        await (isOnCanvas(kind) ? redraw(id, after) : redrawOther(id, kind))
      }
      // oxlint-disable-next-line no-await-in-loop -- one picture at a time leaves the page free for the person
      await follow().catch((error: unknown) => console.warn('[brand change]', error))
    }
    done = job?.outcomes.length ?? done
  }
  await queryClient.invalidateQueries({ queryKey: ['brand-asset-impact'] })
}
