import type { Component } from 'grapesjs'
import { useState } from 'react'
import { usePageEditor } from '~/shared/builder/pageEditor'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useObservable } from '~/shared/editor/observable'
import { Tabs } from '~/shared/ui/Tabs'
import { lacksAddress } from './filmPart'

type Tab = 'look' | 'settings'

/** Which properties show: those that a new part is lacking come by themselves. */
export function useInspectorTab(part: Component | undefined): [Tab, (tab: Tab) => void] {
  const [tab, setTab] = useState<Tab>('look')
  const [asked, setAsked] = useState<string>()
  const { view } = usePageEditor()
  const wanted = useObservable(view.asked)
  if (part && asked !== part.getId() && (wanted === part.getId() || lacksAddress(part))) {
    setAsked(part.getId())
    setTab('settings')
  }
  return [tab, setTab]
}

export function InspectorTabs({ tab, onTab }: { tab: Tab; onTab: (tab: Tab) => void }) {
  const { t } = useTranslation('builder')
  return (
    <div className="px-4 pt-1">
      <Tabs
        label={t('editor:inspector.label', 'Properties')}
        value={tab}
        onChange={onTab}
        tabs={[
          { value: 'look', label: t('look.title', 'Look') },
          { value: 'settings', label: t('settings.title', 'Settings') },
        ]}
      />
    </div>
  )
}
