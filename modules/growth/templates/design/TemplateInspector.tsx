import { useTranslation } from '~/packages/core/languages/useTranslation'
import { PanelSection } from '~/shared/builder/inspector/fields'
import { InspectorTabs, useInspectorTab } from '~/shared/builder/inspector/InspectorTabs'
import { LookPanel } from '~/shared/builder/inspector/LookPanel'
import { SettingsPanel } from '~/shared/builder/inspector/SettingsPanel'
import { useSelectedPart } from '~/shared/builder/pageEditor'
import { useObservable } from '~/shared/editor/observable'
import { TextField } from '~/shared/ui/TextField'
import type { OpenTemplate } from './openTemplate'

/** What can be set of the chosen part, and of the template while none is chosen. */
export function TemplateInspector({ pages, rename }: OpenTemplate) {
  const { t } = useTranslation('proposals')
  const { part } = useSelectedPart()
  const [tab, setTab] = useInspectorTab(part)
  const { name } = useObservable(pages.content).facts
  if (!part)
    return (
      <PanelSection title={t('template', 'Template')}>
        <TextField size="sm" label={t('templateName', 'Name')} value={name} onChange={rename} />
      </PanelSection>
    )
  return (
    <>
      <InspectorTabs tab={tab} onTab={setTab} />
      {tab === 'look' ? <LookPanel /> : <SettingsPanel />}
    </>
  )
}
