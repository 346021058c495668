import { useMutation, useQuery } from '@tanstack/react-query'
import { ArrowRight } from 'lucide-react'
import { useEffect, useEffectEvent, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Link, useNavigate, useSearchParams } from 'react-router'
import { readPendingImport, removePendingImport } from '~/packages/core/files/pendingImport'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { byRelevance } from '~/shared/documents/templateRelevance'
import { agreementTemplatesQuery } from '~/shared/flow/agreements/useAgreementTemplates'
import { Button } from '~/shared/ui/Button'
import { Combobox } from '~/shared/ui/Combobox'
import { Dialog } from '~/shared/ui/Dialog'
import { FileDrop } from '~/shared/ui/FileDrop'
import type { Option } from '~/shared/ui/options'
import { RecordPicker } from '~/shared/ui/RecordPicker'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { findDocuments } from './startEnvelope'

/** What people have chosen to be signed. */
export type ChosenDocument = { file: File } | { documentId: string } | { template: { id: string; name: string } }

type Props = {
  title: string
  text: string
  /** Templates that fit it come first. */
  purpose?: 'contract' | 'signature'
  /** The agreement template that is chosen at first. */
  usualTemplate?: string | null
  /** Stores what was chosen, and answers the address at which it goes on. */
  /** Answers where to go on; nothing where the person would rather not. */
  begin: (chosen: ChosenDocument) => Promise<string | undefined>
  onClose: () => void
}

/** Asks what people are to sign, then leads to the place where its fields are set. */
export function ChooseDocumentDialog(props: Props) {
  const { title, text, purpose = 'signature', usualTemplate = null, begin: store, onClose } = props
  const { t } = useTranslation('esignature')
  const navigate = useNavigate()
  const workspaceId = useWorkspaceId()
  const [address] = useSearchParams()
  const templates = useQuery(agreementTemplatesQuery(workspaceId))
  const [chosenSource, setSource] = useState<'pdf' | 'document' | 'template'>()
  const [document, setDocument] = useState<Option | null>(null)
  const [chosenTemplate, setTemplateId] = useState<string | null>()
  const sorted = byRelevance(purpose, templates.data ?? [], (one) => one)
  const usual = templates.data?.find((one) => one.id === usualTemplate)
  const template = chosenTemplate === undefined ? usual : templates.data?.find((one) => one.id === chosenTemplate)
  const [showsAll, setShowsAll] = useState(false)
  // Each purpose has its own; the rest waits until somebody asks for it.
  const others = sorted.others.filter((one) => showsAll || one === template)
  const hasFile = address.has('file')
  const source = chosenSource ?? (usual && !hasFile ? 'template' : 'pdf')

  const begin = useMutation({
    mutationFn: async (file?: File) => {
      if (file) return store({ file })
      if (source === 'document' && document) return store({ documentId: document.value })
      if (source === 'template' && template) return store({ template })
      throw new Error(t('chooseOne', 'Choose a document first'))
    },
    onSuccess: (next) => {
      if (!next) return
      // It may have been opened over any page.
      onClose()
      void navigate(next)
    },
    meta: { failureTitle: t('notStarted', 'The document could not be opened') },
  })
  /** Whoever comes from a file has chosen it already. */
  const goOn = useEffectEvent(async () => {
    const kept = await readPendingImport()
    if (kept) begin.mutate(new File([kept.data], kept.name, { type: kept.type }), { onSuccess: removePendingImport })
  })
  useEffect(() => {
    if (hasFile) void goOn()
  }, [hasFile])
  return (
    <Dialog
      title={title}
      text={text}
      onClose={onClose}
      action={
        source === 'pdf'
          ? undefined
          : {
              label: t('goOn', 'Continue'),
              onClick: () => begin.mutate(undefined),
              loading: begin.isPending,
              disabled: source === 'document' ? !document : !template,
            }
      }
    >
      <div className="grid gap-4">
        <SegmentedRadioGroup
          label={t('source', 'Source')}
          hideLabel
          value={source}
          onChange={setSource}
          options={[
            { value: 'pdf', label: t('file', 'File') },
            { value: 'document', label: t('written', 'Written document') },
            { value: 'template', label: t('template', 'Template') },
          ]}
        />
        {source === 'pdf' && (
          <FileDrop
            label={t('paperFile', 'PDF or Word file')}
            hideLabel
            accept=".pdf,.docx,application/pdf"
            maxBytes={50 * 1024 * 1024}
            disabled={begin.isPending}
            help={begin.isPending ? t('opening', 'Opening the document…') : undefined}
            onFiles={([file]) => file && begin.mutate(file)}
          />
        )}
        {source === 'document' && (
          <RecordPicker
            label={t('document', 'Document')}
            value={document}
            onChange={(next) => {
              begin.reset()
              setDocument(next)
            }}
            find={(text, signal) => findDocuments(workspaceId, text, signal)}
          />
        )}
        {source === 'document' && begin.isError && document && (
          // It says what has to be done there first, such as settling suggestions.
          <Link
            to={`/create/document-editor?id=${document.value}`}
            className="flex items-center gap-1.5 text-sm font-medium text-primary-text hover:underline"
          >
            <ArrowRight size={16} aria-hidden />
            {t('openDocument', 'Open “{{name}}”', { name: document.label })}
          </Link>
        )}
        {source === 'template' && (
          <Combobox
            label={t('template', 'Template')}
            value={template?.id ?? null}
            onChange={setTemplateId}
            options={[...sorted.fitting, ...others].map((one) => ({ value: one.id, label: one.name }))}
          />
        )}
        {source === 'template' && others.length < sorted.others.length && (
          <span>
            <Button size="sm" variant="ghost" onClick={() => setShowsAll(true)}>
              {t('showAll', 'Show all')}
            </Button>
          </span>
        )}
      </div>
    </Dialog>
  )
}
