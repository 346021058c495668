import { Code } from 'lucide-react'
import { Suspense, useState } from 'react'
import { LookPanel } from '~/modules/websites/services/inspector/LookPanel'
import { SettingsPanel } from '~/modules/websites/services/inspector/SettingsPanel'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { Tabs } from '~/shared/ui/Tabs'

const CodeDialog = lazyPart(() => import('~/modules/websites/services/CodeDialog').then((file) => file.CodeDialog))

export function MailInspector() {
  const { t } = useTranslation('builder')
  const [tab, setTab] = useState<'look' | 'settings'>('look')
  const [isCode, setCode] = useState(false)
  return (
    <>
      <div className="px-4 pt-1">
        <Tabs
          label={t('editor:inspector.label', 'Properties')}
          value={tab}
          onChange={setTab}
          tabs={[
            { value: 'look', label: t('look.title', 'Look') },
            { value: 'settings', label: t('settings.title', 'Settings') },
          ]}
        />
      </div>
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
