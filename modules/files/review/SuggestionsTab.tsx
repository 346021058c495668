/*
 * Brings together the latest analyses, the list of suggestions and the two dialogs that act on
 * them. `which` selects the query, whose rows also tell which thumbnails to ask for; each row then
 * finds its picture by the same key. Accepting goes through one mutation, whether straight from a
 * row or with corrections from the dialog, and the lists are refreshed by the hook that owns it.
 * Without the right to contribute everything can be read, but the ways to start, stop, continue or
 * answer are left out.
 */
import { useQuery } from '@tanstack/react-query'
import { Sparkles } from 'lucide-react'
import { useState } from 'react'
import { MoveDialog } from '~/modules/files/services/MoveDialog'
import { storedFile } from '~/modules/files/services/libraryFile'
import { useThumbnails } from '~/packages/core/files/useThumbnails'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { FilterBar } from '~/shared/ui/FilterBar'
import { QueryView } from '~/shared/ui/QueryView'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { canGoOn } from '~/modules/files/services/analysis/analysisRuns'
import { RunRow } from './RunRow'
import { SuggestionReviewDialog } from './SuggestionReviewDialog'
import { SuggestionRow } from './SuggestionRow'
import type { Suggestion } from './suggestions'
import { useAiSuggestions } from './useAiSuggestions'
import { runsQuery, useAnalysis } from '~/modules/files/services/analysis/useAnalysis'

/** What AI proposes, the analyses it comes from, and the way to start one. */
export function SuggestionsTab() {
  const { t } = useTranslation('tidy')
  const canEdit = useModuleAccess().canAccess('assets', 'contribute')
  // Becomes part of the query key, so both lists are cached apart and switching back can show the
  // earlier one at once.
  const [which, setWhich] = useState<'pending' | 'latest'>('pending')
  // One approving mutation serves every row, which is why a row is busy only if the mutation is
  // pending and its variables hold that row's id.
  const { query, approveSuggestion, dismissSuggestion, workspaceId } = useAiSuggestions(which)
  // Only the first three are drawn, and only the first of them can be continued, provided
  // `canGoOn` agrees. Stopping is offered to each of the three, and `RunRow` shows it only while
  // the run is in progress.
  const { data: runs = [] } = useQuery(runsQuery(workspaceId))
  const { runFolderAnalysis, goOn, cancelAnalysisRun, isRunning } = useAnalysis()
  // Opens the folder picker, a `MoveDialog` with other words: the folder chosen there goes to
  // `runFolderAnalysis`, and no file is moved by it.
  const [isChoosing, setChoosing] = useState(false)
  // Keeps the suggestion itself, not its id, so the dialog stays open with its content when the
  // list is refreshed and the row disappears from it. Undefined means closed.
  const [edited, setEdited] = useState<Suggestion>()
  // Used both to ask for pictures and to look them up, so the two can't drift apart. A suggestion
  // without a file or without a thumbnail key gives empty text.
  const keyOf = ({ asset }: Suggestion) => (asset && storedFile(asset).thumbKey) ?? ''
  // Empty keys are removed before asking. Their rows find nothing in `pictures` and fall back to
  // the address stored with the file.
  const pictures = useThumbnails((query.data ?? []).map(keyOf).filter(Boolean))
  // Placed both in the filter bar and in the empty state. It is `false` without the right to
  // contribute, which React draws as nothing.
  const start = canEdit && (
    <Button size="sm" icon={Sparkles} loading={isRunning} onClick={() => setChoosing(true)}>
      {t('analyze', 'Analyze a folder')}
    </Button>
  )
  return (
    <div className="min-h-0 flex-1 overflow-y-auto">
      <FilterBar end={start}>
        <SegmentedRadioGroup
          hideLabel
          size="sm"
          label={t('which', 'Which suggestions')}
          value={which}
          onChange={setWhich}
          options={[
            { value: 'pending', label: t('pending', 'Waiting') },
            { value: 'latest', label: t('latest', 'All') },
          ]}
        />
      </FilterBar>
      {runs.length > 0 && (
        <ul aria-label={t('runs', 'Analyses')} className="divide-y border-y">
          {runs.slice(0, 3).map((run, index) => (
            <RunRow
              key={run.id}
              run={run}
              onStop={canEdit ? () => void cancelAnalysisRun(run.id) : undefined}
              onGoOn={canEdit && index === 0 && canGoOn(run) ? () => goOn(run) : undefined}
            />
          ))}
        </ul>
      )}
      <QueryView
        query={query}
        errorTitle={t('suggestionsFailed', 'The suggestions could not be loaded')}
        empty={
          <EmptyState
            icon={Sparkles}
            title={t('noSuggestions', 'No suggestions are waiting')}
            text={t('suggestionsUse', 'AI looks at the files of a folder and proposes tags and places. You decide.')}
            actions={start}
          />
        }
      >
        {(suggestions) => (
          <ul aria-label={t('suggestions', 'Suggestions')}>
            {suggestions.map((suggestion) => (
              <SuggestionRow
                key={suggestion.id}
                suggestion={suggestion}
                picture={pictures[keyOf(suggestion)]}
                canEdit={canEdit}
                isBusy={approveSuggestion.isPending && approveSuggestion.variables.id === suggestion.id}
                onApprove={() => approveSuggestion.mutate({ id: suggestion.id })}
                onEdit={() => setEdited(suggestion)}
                onDismiss={() => dismissSuggestion.mutate(suggestion.id)}
              />
            ))}
          </ul>
        )}
      </QueryView>
      {isChoosing && (
        <MoveDialog
          title={t('analyzeTitle', 'Analyze a folder')}
          action={t('analyzeAct', 'Analyze')}
          onMove={runFolderAnalysis}
          onClose={() => setChoosing(false)}
        />
      )}
      {edited && (
        <SuggestionReviewDialog
          suggestion={edited}
          onApprove={(overrides) => approveSuggestion.mutate({ id: edited.id, overrides })}
          onClose={() => setEdited(undefined)}
        />
      )}
    </div>
  )
}
