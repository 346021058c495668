/*
 * Checks what is sent after a correction, when a run counts as stopped, and which title sums up an
 * outcome. All three are plain functions, called with fixed values and without a server or a
 * screen.
 */
import { expect, it } from 'vitest'
import { outcomeWords, runState } from '~/modules/files/services/analysis/analysisRuns'
import { editedFrom, overridesOf, type Edited, type Suggestion } from './suggestions'

/**
 * Holds only the fields that `editedFrom` and `overridesOf` read, hence the cast.
 */
const suggestion = {
  suggestion_type: 'auto_tag',
  suggested_tags: ['blue', 'bottle'],
  suggested_folder_id: null,
  details: { new_title: 'Blue bottle' },
} as unknown as Suggestion
const move = { ...suggestion, suggestion_type: 'folder_move', suggested_tags: null, suggested_folder_id: 'glazes' }

// Each row gives a name, the suggestion, the edits and what should be sent. The first differs only
// in the order of tags and in outer spaces, so nothing is sent.
it.each<[string, Suggestion, Partial<Edited>, object | undefined]>([
  ['nothing that is as proposed', suggestion, { tags: ['bottle', 'blue'], title: ' Blue bottle ' }, undefined],
  [
    'corrected tags and a title',
    suggestion,
    { tags: ['cobalt'], title: 'Bottle' },
    { tags: ['cobalt'], title: 'Bottle' },
  ],
  ['no empty list of tags', suggestion, { tags: [], title: '' }, undefined],
  ['the top level', move, { folderId: null }, { folderId: null }],
])('sends %s', (_, one, changes, sent) => {
  // The edits are laid over the proposal, so a row names only what a person touched.
  expect(overridesOf(one, { ...editedFrom(one), ...changes })).toEqual(sent)
})

it('takes a run that stands still for stopped', () => {
  // Updated 1 minute ago is still running, 3 minutes ago is stopped.
  const now = new Date('2026-05-14T10:05:00Z')
  const states = ['10:04:00', '10:02:00'].map((clock) =>
    runState({ status: 'running', updated_at: `2026-05-14T${clock}Z` }, now),
  )
  expect(states).toEqual(['running', 'stopped'])
})

it.each([
  [{ totalAssets: 0 }, 'Nothing to analyze'],
  [{ failures: 3 }, 'Analysis failed'],
  [{ processed: 2, failures: 1 }, 'Batch analysis complete'],
  [{ cancelled: true }, undefined],
])('says of %j: %s', (part, title) => {
  // Starts from 3 files with nothing done, and each case replaces only its own counters.
  const outcome = { cancelled: false, totalAssets: 3, processed: 0, failures: 0, suggestionsCreated: 0, ...part }
  expect(outcomeWords(outcome, true, (_, english) => english)?.title).toBe(title)
})
