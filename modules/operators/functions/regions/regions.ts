/*
 * Turns the raw facts about functions in regions into words, icons and colours. The functions are
 * pure: the current time and the translator are passed in, so components and tests share them.
 * Cell states are returned as untranslated texts, whose English the matrix also sorts by, while
 * ages and push results come back as finished sentences.
 */
import { colon } from '~/packages/core/languages/colon'
import { CircleAlert, CircleCheck, CircleX, type LucideIcon } from 'lucide-react'
import { text, type Text } from '~/packages/core/text'

/**
 * Null means there was no canonical hash to compare with, which is not the same as a mismatch.
 */
export type Cell = { is_deployed: boolean; matches_canonical: boolean | null }
export type CellState = { label: Text; icon: LucideIcon; look: string }

/** What stands in the matrix for one function in one region. */
export function stateOfCell(cell: Cell | undefined): CellState {
  if (!cell) return { label: text('rollout:regions.notSynced', 'not synced'), icon: CircleX, look: 'text-red-text' }
  if (!cell.is_deployed)
    return { label: text('rollout:regions.notDeployed', 'not deployed'), icon: CircleX, look: 'text-red-text' }
  // Compared with false exactly, so that null passes on to the neutral state below instead of
  // counting as drift.
  if (cell.matches_canonical === false)
    return { label: text('rollout:regions.drift', 'drift'), icon: CircleAlert, look: 'text-amber-text' }
  return cell.matches_canonical
    ? { label: text('rollout:regions.inSync', 'in sync'), icon: CircleCheck, look: 'text-green-text' }
    : {
        label: text('rollout:regions.noHash', 'deployed (no canonical hash)'),
        icon: CircleCheck,
        look: 'text-muted-foreground',
      }
}

type Words = (key: string, english: string, values?: Record<string, number>) => string

/** How long ago a region was asked. */
export function formatSyncAge(time: string | null, now: number, t: Words): string {
  // A missing time becomes NaN like an unreadable one, so one test covers both.
  const at = time ? Date.parse(time) : NaN
  if (Number.isNaN(at)) return t('rollout:regions.never', 'never synced')
  // A time slightly in the future, as from a clock that runs ahead, counts as 0 seconds.
  const seconds = Math.max(0, Math.round((now - at) / 1000))
  if (seconds < 60) return t('rollout:regions.seconds', 'synced {{seconds}}s ago', { seconds })
  // Each unit is rounded from the one before, already rounded. 3570 seconds make 59.5 and so 60
  // minutes, which skips the minutes and reads "synced 1h ago".
  const minutes = Math.round(seconds / 60)
  if (minutes < 60) return t('rollout:regions.minutes', 'synced {{minutes}}m ago', { minutes })
  const hours = Math.round(minutes / 60)
  if (hours < 48) return t('rollout:regions.hours', 'synced {{hours}}h ago', { hours })
  return t('rollout:regions.days', 'synced {{days}}d ago', { days: Math.round(hours / 24) })
}

export type Attempt = { region: string; success: boolean; skipped: boolean; error?: string }

/** What became of a function in each region it was pushed to. */
export const tellAttempts = (attempts: Attempt[], t: (key: string, english: string) => string): string =>
  attempts
    .map(({ region, success, skipped, error }) => {
      // Failure is tested first, so a failed region is never told as skipped or deployed.
      if (!success) return `${region}${colon()}${t('rollout:regions.pushFailed', 'failed')} — ${error}`
      return `${region}${colon()}${skipped ? t('rollout:regions.already', 'already in sync') : t('rollout:regions.deployed', 'deployed')}`
    })
    .join(' · ')
