import { useRef, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { ImportKind } from '~/packages/core/customers/importRows'
import { Dialog } from '~/shared/ui/Dialog'
import { ApolloStep } from './ApolloStep'
import { FileStep } from './FileStep'
import { HubspotStep } from './HubspotStep'
import type { ImportedFile } from './importFile'
import { ImportProgress } from './ImportProgress'
import { ImportStepsBar } from './ImportStepsBar'
import { OutsideConnection } from './OutsideConnection'
import { SourceStep } from './SourceStep'

type Props = {
  kind: ImportKind
  /** The service that it begins with; without one people choose. */
  source?: 'hubspot' | 'apollo'
  /** Of an import that has begun; empty for a new one. */
  runId: string
  onBegin: (runId: string) => void
  onClose: () => void
}

/** Brings customers in from a file or another service. What has begun goes on without the dialog. */
export function ImportDialog({ kind: firstKind, source: firstSource, runId: askedRun, onBegin, onClose }: Props) {
  const { t } = useTranslation('crm')
  const [kind, setKind] = useState(firstKind)
  const [source, setSource] = useState<ImportedFile | 'hubspot' | 'apollo' | undefined>(firstSource)
  // The address follows a moment later.
  const [begunRun, setBegunRun] = useState('')
  const runId = begunRun || askedRun
  const isLeft = useRef(false)
  const open = (next: string) => {
    // Whoever closes the dialog while an import begins is not shown it again.
    if (isLeft.current) return
    setBegunRun(next)
    onBegin(next)
  }
  const close = () => {
    isLeft.current = true
    onClose()
  }
  const back = () => setSource(undefined)
  const another = (isDone: boolean) => {
    // A file that did not come in as a whole stays at hand, as does a service with its other lists.
    if (isDone && typeof source === 'object') back()
    open('')
  }
  const title = {
    contacts: t('import.contacts', 'Import contacts'),
    companies: t('import.companies', 'Import companies'),
  }[kind]

  function step() {
    if (runId) return <ImportProgress runId={runId} onAnother={another} onClose={close} />
    if (!source) return <SourceStep kind={kind} onKind={setKind} onSource={setSource} />
    const common = { kind, onBack: back, onBegin: open }
    if (typeof source === 'object') return <FileStep {...common} file={source} />
    const Step = source === 'hubspot' ? HubspotStep : ApolloStep
    return (
      <OutsideConnection service={source} onBack={back}>
        <Step {...common} />
      </OutsideConnection>
    )
  }
  return (
    <Dialog size="lg" title={runId ? t('import.title', 'Import') : title} onClose={close}>
      <div className="grid gap-5">
        {!runId && <ImportStepsBar current={source ? 'configure' : 'connect'} />}
        {step()}
      </div>
    </Dialog>
  )
}
