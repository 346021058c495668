/*
 * Turns a table into one design: for each row the source pages are filled, given ids of their own
 * and added to a single list, which is stored in one call after the last row. Each run sits in a
 * shared map under the id of its source design, with an observable of how far it is and a way to
 * stop it. The same progress goes to the background_jobs table at a slower pace. A run stopped
 * midway still stores the rows it has finished.
 */
import type { QueryClient } from '@tanstack/react-query'
import type { CanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { createDesignProject } from '~/modules/create/services/createDesignProject'
import { designAddress } from '~/shared/editor/projects/openProjectByType'
import { invalidateProjectQueries } from '~/modules/create/services/projectChanges'
import { backendClient } from '~/packages/db/backendClient'
import { errorMessageOf } from '~/packages/db/backendError'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import { loadPageFonts } from '~/shared/drawing/page/loadPageFonts'
import type { DesignRules } from '~/shared/drawing/permissions/designPermissions'
import { fitChangedTexts } from '~/shared/drawing/settling/fitChangedTexts'
import { createObservable, type Observable } from '~/shared/editor/observable'
import type { MergeField, MergeMatching } from '~/shared/merging/matchColumns'
import { fillingRights } from './fillingRights'
import { fillPages, pagesOfRow } from './fillPages'
import type { PictureCopies } from './pictureCopies'
import { addressesOfRow, nameOfRow, type Row, valuesOfRow } from './variations'

/**
 * Goes from running to storing to done, or to failed from either. A run stopped before its first
 * row is complete keeps the state running and is taken out of the map instead.
 */
export type VariationsRun = {
  state: 'running' | 'storing' | 'done' | 'failed'
  /**
   * Counts rows, not pages: with 12 rows and two pages each, 3 of 12 means six pages made.
   */
  done: number
  total: number
  /** Of the design that is made. */
  designId: string
  problem?: string
}

type Order = {
  designId: string
  name: string
  subtitle: string
  userId: string
  rows: Row[]
  fields: MergeField[]
  matching: MergeMatching
  copies: PictureCopies
  onEnd: (run: VariationsRun) => void
}

/**
 * Stopping only sets a flag that the row loop reads, so it has no effect once storing has begun.
 */
type Running = { run: Observable<VariationsRun>; stop: () => void }

/** By the design that the rows fill. It goes on when its page is left for another one. */
const all = createObservable<ReadonlyMap<string, Running>>(new Map())
export const variationsRuns = all

/**
 * Sets a new map rather than changing the one that subscribers hold. It does not stop the run.
 */
export function forgetRun(sourceId: string): void {
  const others = new Map(all.get())
  others.delete(sourceId)
  all.set(others)
}

/**
 * One shared function, because removeEventListener needs the very one that was added.
 */
const holdPage = (event: BeforeUnloadEvent) => event.preventDefault()
/**
 * In milliseconds, measured after each row.
 */
const longestWork = 30

/** Lets others come in between: the page goes on answering. */
const pause = () => new Promise((resolve) => setTimeout(resolve))

type Kept = { pages: DesignPage[]; rules: Record<string, Record<string, unknown>> }

/** Makes one design with the pages of each row, in their order. */
export function makeVariations(editor: CanvasEditor, queryClient: QueryClient, order: Order): void {
  const { designId: id, name, subtitle, userId: user_id, rows, fields, matching, copies, onEnd } = order
  const { design, designId: sourceId, effectiveWorkspaceId: workspace_id, productMode, folderId } = editor
  const run = createObservable<VariationsRun>({ state: 'running', done: 0, total: rows.length, designId: id })
  const tell = (news: Partial<VariationsRun>) => run.set({ ...run.get(), ...news })
  let isStopped = false
  all.set(new Map(all.get()).set(sourceId, { run, stop: () => (isStopped = true) }))
  // As they are now: what is changed while the designs are made is part of none of them.
  const source = design.withoutTrial()
  const metadata = design.metadata.get()
  const rights = fillingRights(design)

  // A second try, also after the page was loaded anew, is the same piece of work.
  const job = { id, user_id, workspace_id, kind: 'design', title: name, subtitle }
  // A function, so that each request starts from a query of its own.
  const jobs = () => backendClient.from('background_jobs')
  const began = jobs()
    .upsert({ ...job, status: 'running', progress: 0, href: `${designAddress(sourceId)}&panel=placeholders` })
    .then(() => undefined)
  // Set before the request is awaited, so a slow answer does not let the next rows send more news
  // at once.
  let toldAt = Date.now()
  async function tellJob(news: { progress?: number; status?: string; href?: string }): Promise<void> {
    toldAt = Date.now()
    // The update finds its row by id, so the upsert has to be through first.
    await began
    // The designs matter more than the news of them.
    await jobs().update(news).eq('id', id)
  }
  const tellProgress = () => void tellJob({ progress: (100 * run.get().done) / rows.length })

  async function makePages(): Promise<Kept> {
    const made: Kept = { pages: [], rules: {} }
    await loadPageFonts(source)
    let startedAt = performance.now()
    for (const [place, row] of rows.entries()) {
      if (isStopped) break
      // oxlint-disable-next-line no-await-in-loop -- row by row
      await copies.fetch(addressesOfRow(row, fields, matching), true)
      // oxlint-disable-next-line no-await-in-loop
      await copies.addStills(addressesOfRow(row, fields, matching))
      // Copying can take long, so the flag is read again: a row stopped here adds no pages and is
      // not counted.
      if (isStopped) break
      const filling = { values: valuesOfRow(row, matching), mediaAt: copies.mediaAt }
      const filled = fitChangedTexts(source, fillPages(source, filling, rights)).pages
      const own = pagesOfRow(filled, metadata as DesignRules)
      const rowName = nameOfRow(row, fields, matching)
      for (const page of own.pages) {
        // With several pages the row "Anna" gives "Anna, Front" and "Anna, Back"; with one page it
        // gives just "Anna". A row without a name leaves the page its own.
        const pageName = source.length > 1 && rowName ? `${rowName}, ${page.name}` : rowName || page.name
        made.pages.push({ ...page, name: pageName })
      }
      // The rules are keyed by the new ids, so those of one row do not overwrite those of another.
      Object.assign(made.rules, own.rules)
      tell({ done: place + 1 })
      if (Date.now() - toldAt > 2000) tellProgress()
      if (performance.now() - startedAt > longestWork) {
        // oxlint-disable-next-line no-await-in-loop
        await pause()
        startedAt = performance.now()
      }
    }
    return made
  }

  async function make(): Promise<void> {
    window.addEventListener('beforeunload', holdPage)
    // Work of which nothing is heard counts as lost with its page.
    const sign = setInterval(tellProgress, 60_000)
    try {
      const { pages, rules } = await makePages()
      // Stopped before any row was complete: nothing is stored, and since the state is still
      // running, onEnd is not called below.
      if (pages.length === 0) {
        forgetRun(sourceId)
        return await tellJob({ status: 'cancelled' })
      }
      tell({ state: 'storing' })
      const { width, height } = pages[0]!
      // The old rules name ids of the source elements, so those gathered for the copies take their
      // place, but only if the source had such rules.
      const designMetadata = { ...metadata, ...('element_permissions' in metadata && { element_permissions: rules }) }
      const place = { id, name, workspace_id, folder_id: folderId, product_mode: productMode }
      await createDesignProject({ ...place, width, height, pages, designMetadata, begins: 'copied' })
      // Only finished rows count: stopped during the fourth of ten, done is 3 and the files of the
      // first three rows are listed.
      const taken = rows.slice(0, run.get().done).flatMap((row) => addressesOfRow(row, fields, matching))
      await copies.list(taken, workspace_id, id)
      invalidateProjectQueries(queryClient)
      tell({ state: 'done' })
      await tellJob({ status: 'done', progress: 100, href: designAddress(id) })
    } catch (error) {
      tell({ state: 'failed', problem: errorMessageOf(error) })
      await tellJob({ status: 'failed' })
    } finally {
      clearInterval(sign)
      window.removeEventListener('beforeunload', holdPage)
      void queryClient.invalidateQueries({ queryKey: ['background-jobs'] })
    }
  }
  void make().finally(() => {
    const { state } = run.get()
    if (state === 'done' || state === 'failed') onEnd(run.get())
  })
}
