/*
 * Turns the statuses of a bulk preset run into one sentence, by sorting them into applied,
 * skipped, empty and failed. A status named in none of the counts shows up nowhere, so a new one
 * has to join a group.
 */
import type { Translate } from '~/packages/core/translations'

/** One line about a preset that many workspaces were to get, and why some did not. */
export function presetSummary(name: string, chosen: number, statuses: string[], t: Translate): string {
  const count = (...some: string[]) => statuses.filter((status) => some.includes(status)).length
  const skipped = count('skipped_enterprise')
  const empty = count('preset_empty', 'preset_not_found')
  const failed = count('error', 'workspace_not_found')
  // With 4 chosen and the statuses applied, applied, skipped_enterprise and error, the parts read
  // '2 of 4 applied · 1 enterprise skipped · 1 failed'. A zero count gives false, which
  // filter(Boolean) drops; the first part stays even at 0.
  const parts = [
    t('admin:presets.applied', '{{done}} of {{chosen}} applied', { done: count('applied'), chosen }),
    skipped > 0 && t('admin:presets.skipped', '{{number}} enterprise skipped', { number: skipped }),
    empty > 0 && t('admin:presets.empty', '{{number}} empty preset', { number: empty }),
    failed > 0 && t('admin:presets.failed', '{{number}} failed', { number: failed }),
  ]
  return `${t('admin:presets.preset', 'Preset "{{key}}":', { key: name })} ${parts.filter(Boolean).join(' · ')}`
}
