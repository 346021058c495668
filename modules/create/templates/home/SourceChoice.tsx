import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import type { TemplatesHomeState } from './useTemplatesHome'

/** Whose templates are shown, where the workspace has some of its own. */
export function SourceChoice({ home }: { home: TemplatesHomeState }) {
  const { t } = useTranslation('templates')
  const { currentWorkspace } = useCurrentWorkspace()
  return (
    <SegmentedRadioGroup
      label={t('whose', 'Whose templates')}
      hideLabel
      value={home.source}
      onChange={home.choose}
      options={[
        { value: 'own', label: currentWorkspace?.name ?? t('fromWorkspace', 'From your workspace') },
        { value: 'shared', label: t('shared', 'Shared') },
      ]}
    />
  )
}
