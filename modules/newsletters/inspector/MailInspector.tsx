import { Code } from 'lucide-react'
import { Suspense, useState } from 'react'
import { InspectorTabs, useInspectorTab } from '~/shared/builder/inspector/InspectorTabs'
import { LookPanel } from '~/shared/builder/inspector/LookPanel'
import { SettingsPanel } from '~/shared/builder/inspector/SettingsPanel'
import { useSelectedPart } from '~/shared/builder/pageEditor'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'

const CodeDialog = lazyPart(() => import('~/shared/builder/writing/CodeDialog').then((file) => file.CodeDialog))

export function MailInspector() {
  const { t } = useTranslation('builder')
  const { part } = useSelectedPart()
  const [tab, setTab] = useInspectorTab(part)
  const [isCode, setCode] = useState(false)
  return (
    <>
      <InspectorTabs tab={tab} onTab={setTab} />
      {tab === 'look' ? (
        <LookPanel />
      ) : (
        <>
          <SettingsPanel />
          <div className="px-4 py-4">
            <Button size="sm" icon={Code} onClick={() => setCode(true)}>
              {t('code.edit', 'Edit HTML code')}
            </Button>
          </div>
        </>
      )}
      <Suspense>{isCode && <CodeDialog onClose={() => setCode(false)} />}</Suspense>
    </>
  )
}
