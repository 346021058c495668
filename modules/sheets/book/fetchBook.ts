import { fetchDesignProject } from '~/modules/create/services/fetchDesignProject'
import { renewContent } from '~/modules/create/services/store/saveDesign'
import { isLargeAndOlder, readOlder } from '~/modules/sheets/model/olderFile'
import { dataOf } from '~/modules/sheets/model/storedData'
import { createBreather, inSlices } from '~/shared/drawing/svg/inSlices'
import type { Design } from '~/shared/drawing/stored/design'
import { createObservable } from '~/shared/editor/observable'
import { packBook } from './writeBook'

/** How far the reading of a workbook is, from 0 to 1, where somebody has to wait for it. */
export const readingShare = createObservable<number | undefined>(undefined)
/** In milliseconds. */
const soon = 300

/** Stores the cells row by row, so that the workbook opens quickly from now on. Its version stays the same: it says what it said. */
async function renewFile(project: Design): Promise<void> {
  const { sheets, ...book } = dataOf(project)
  const inRows = sheets.flatMap(({ cells, ...frame }) => (Array.isArray(cells) ? [{ frame, rows: cells }] : []))
  if (inRows.length === sheets.length) await renewContent(project, await packBook(book, inRows, createBreather()))
}

async function readBook(answer: Response): Promise<Design> {
  const text = await answer.text()
  if (!isLargeAndOlder(text)) return JSON.parse(text)
  const began = performance.now()
  const onProgress = (share: number) => performance.now() - began > soon && readingShare.set(share)
  try {
    const project = await inSlices(readOlder(text), { onProgress })
    if (project.can_edit)
      renewFile(project).catch((error: unknown) => console.warn('The workbook keeps its older file:', error))
    return project
  } finally {
    readingShare.set(undefined)
  }
}

/** A workbook as it is stored. */
export const fetchBook = (id: string): Promise<Design | null> => fetchDesignProject(id, false, readBook)
