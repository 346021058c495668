import { useTranslation } from '~/packages/core/languages/useTranslation'
import { PanelSection } from '~/shared/builder/inspector/fields'
import { InspectorTabs, useInspectorTab } from '~/shared/builder/inspector/InspectorTabs'
import { LookPanel } from '~/shared/builder/inspector/LookPanel'
import { SettingsPanel } from '~/shared/builder/inspector/SettingsPanel'
import { useSelectedPart } from '~/shared/builder/pageEditor'
import { documentTypeKeys, documentTypes } from '~/shared/documents/documentTypes'
import { useObservable } from '~/shared/editor/observable'
import { Select } from '~/shared/ui/Select'
import { TextField } from '~/shared/ui/TextField'
import type { OpenTemplate } from './openTemplate'

/** What can be set of the chosen part, and of the template while none is chosen. */
export function TemplateInspector({ pages, rename, setType }: OpenTemplate) {
  const { t } = useTranslation('proposals')
  const { part } = useSelectedPart()
  const [tab, setTab] = useInspectorTab(part)
  const { name, type } = useObservable(pages.content).facts
  if (!part)
    return (
      <PanelSection title={t('template', 'Template')}>
        <TextField size="sm" label={t('templateName', 'Name')} value={name} onChange={rename} />
        <Select
          size="sm"
          label={t('papers:type', 'Kind of document')}
          value={type}
          onChange={setType}
          options={documentTypeKeys.map((value) => {
            const { label } = documentTypes[value]
            return { value, label: t(label.key, label.english) }
          })}
        />
      </PanelSection>
    )
  return (
    <>
      <InspectorTabs tab={tab} onTab={setTab} />
      {tab === 'look' ? <LookPanel /> : <SettingsPanel />}
    </>
  )
}
