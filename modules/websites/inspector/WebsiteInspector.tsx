import { Code } from 'lucide-react'
import { Suspense, useState } from 'react'
import { LookPanel } from '~/modules/websites/services/inspector/LookPanel'
import { SettingsPanel } from '~/modules/websites/services/inspector/SettingsPanel'
import { useSelectedPart } from '~/modules/websites/services/pageEditor'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { Tabs } from '~/shared/ui/Tabs'
import { SeoFields } from './SeoFields'
import { SiteFonts } from './SiteFonts'

const CodeDialog = lazyPart(() => import('~/modules/websites/services/CodeDialog').then((file) => file.CodeDialog))

/** Of the chosen part; without one, of the site. */
export function WebsiteInspector() {
  const { t } = useTranslation('website')
  const { part } = useSelectedPart()
  const [tab, setTab] = useState<'look' | 'settings'>('look')
  const [isCode, setCode] = useState(false)
  const [asked, setAsked] = useState<string>()
  // A new link leads nowhere yet: its address is what comes next.
  const isNewLink = part?.get('tagName') === 'a' && part.getAttributes().href === ''
  if (part && isNewLink && asked !== part.getId()) {
    setAsked(part.getId())
    setTab('settings')
  }
  return (
    <>
      <div className="px-4 pt-1">
        <Tabs
          label={t('editor:inspector.label', 'Properties')}
          value={tab}
          onChange={setTab}
          tabs={[
            { value: 'look', label: t('builder:look.title', 'Look') },
            { value: 'settings', label: t('builder:settings.title', 'Settings') },
          ]}
        />
      </div>
      {tab === 'look' && (
        <>
          <LookPanel />
          <SiteFonts />
          {!part && (
            <p className="px-4 py-4 text-sm text-muted-foreground">
              {t('inspector.hint', 'Select a part of the page to change how it looks')}
            </p>
          )}
        </>
      )}
      {tab === 'settings' && (
        <>
          {part ? <SettingsPanel /> : <SeoFields />}
          <div className="px-4 py-4">
            <Button size="sm" icon={Code} onClick={() => setCode(true)}>
              {t('builder:code.edit', 'Edit HTML code')}
            </Button>
          </div>
        </>
      )}
      <Suspense>{isCode && <CodeDialog onClose={() => setCode(false)} />}</Suspense>
    </>
  )
}
