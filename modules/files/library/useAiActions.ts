import { PencilLine, ScanSearch, Sparkles, WandSparkles } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useHasAi } from '~/packages/core/rights/useHasAi'
import type { SelectionAction } from '~/shared/ui/SelectionBar'
import type { FileQuestion } from './FileDialogs'
import { useAnalyzeFiles } from './useAnalyzeFiles'

type Selection = { ids: string[]; clear: () => void }

/** What AI can do with chosen files. */
export function useAiActions(selection: Selection, ask: (what: FileQuestion['ask']) => void): SelectionAction[] {
  const { t } = useTranslation('files')
  const analyze = useAnalyzeFiles()
  if (!useHasAi()) return []
  return [
    { label: t('names.suggest', 'Suggest names'), icon: PencilLine, onSelect: () => ask('names') },
    { label: t('smartTags.suggest', 'Suggest tags'), icon: Sparkles, onSelect: () => ask('tag ideas') },
    { label: t('aiOrganize', 'AI organize'), icon: WandSparkles, onSelect: () => ask('organize') },
    {
      label: t('analyze', 'Analyze for suggestions'),
      icon: ScanSearch,
      onSelect: () => {
        analyze(selection.ids)
        selection.clear()
      },
    },
  ]
}
