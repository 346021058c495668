import { Plus } from 'lucide-react'
import { useRef, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useSearchParams } from 'react-router'
import { useInvoiceDocument } from '~/modules/finance/services/invoiceDocument'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { promptPart } from '~/packages/core/boot/promptPart'
import { useScrollMemory } from '~/shared/records/useScrollMemory'
import { Button } from '~/shared/ui/Button'
import { Page } from '~/shared/ui/Page'
import { Tabs } from '~/shared/ui/Tabs'
import { BackToList } from '~/shared/ui/BackToList'
import { OwnTemplates } from './OwnTemplates'
import { Signatures } from './Signatures'
import { TemplateSets } from './TemplateSets'
import { WebsiteTemplates } from './WebsiteTemplates'

const TemplateDialog = promptPart(() =>
  import('~/shared/documents/writing/TemplateDialog').then((file) => file.TemplateDialog),
)

type Tab = 'custom' | 'sets' | 'signatures' | 'websites'

/** With what proposals and other papers begin, and how they look. */
export function TemplatesScreen() {
  const { t } = useTranslation('proposals')
  const [params, setParams] = useSearchParams()
  const { currentWorkspace: workspace } = useCurrentWorkspace()
  const { records } = useInvoiceDocument()
  const { canAccess } = useModuleAccess()
  const canEdit = canAccess('sales', 'contribute')
  const [isNew, setNew] = useState(false)
  const content = useRef<HTMLDivElement>(null)
  // Each tab begins at its top, also that of the own templates after a set was added.
  useScrollMemory(content, true)
  const tab = (params.get('tab') ?? 'custom') as Tab
  const open = (next: Tab) => setParams(next === 'custom' ? {} : { tab: next }, { replace: true })
  const newTemplate = canEdit && (
    <Button variant="primary" icon={Plus} onClick={() => setNew(true)}>
      {t('newTemplate', 'New template')}
    </Button>
  )
  return (
    <Page
      title={t('templates', 'Templates')}
      path={<BackToList href="/customers/proposals" label={t('toProposals', 'Go to the proposals')} />}
      actions={newTemplate}
    >
      <Tabs
        label={t('templates', 'Templates')}
        value={tab}
        onChange={open}
        tabs={[
          { value: 'custom', label: t('mine', 'Mine') },
          { value: 'sets', label: t('sets', 'Sets') },
          { value: 'signatures', label: t('signaturesTab', 'Signatures') },
          { value: 'websites', label: t('websites', 'Websites') },
        ]}
      />
      <div ref={content} className="py-6">
        {workspace && tab === 'custom' && (
          <OwnTemplates workspace={workspace} records={records} newTemplate={newTemplate} />
        )}
        {workspace && tab === 'sets' && (
          <TemplateSets workspaceId={workspace.id} records={records} canEdit={canEdit} onAdded={() => open('custom')} />
        )}
        {tab === 'signatures' && <Signatures />}
        {tab === 'websites' && <WebsiteTemplates />}
      </div>
      {isNew && <TemplateDialog records={records} startsAs="draft" onClose={() => setNew(false)} />}
    </Page>
  )
}
