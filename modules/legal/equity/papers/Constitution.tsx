import { useMutation } from '@tanstack/react-query'
import { FileUp, Sparkles } from 'lucide-react'
import { useRef } from 'react'
import { analyzeConstitution, constitutionPart } from '~/modules/legal/services/analyzeConstitution'
import { decodeText } from '~/packages/core/files/decodeText'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { textOf } from '~/packages/core/markup/textOf'
import { text, type Text } from '~/packages/core/text'
import { isPaper, readPaperWords } from '~/shared/documents/writing/readTemplateFile'
import { Accordion } from '~/shared/ui/Accordion'
import { Button } from '~/shared/ui/Button'
import { showToast } from '~/shared/ui/showToast'
import { Textarea } from '~/shared/ui/Textarea'
import { useShareFormat } from '~/modules/legal/equity/useEquity'
import { useAiFailure } from './useAiFailure'

type Analysis = Awaited<ReturnType<typeof analyzeConstitution>>
type Props = { text: string; jurisdiction: string; onChange: (text: string) => void }

const names: Record<keyof Analysis, Text> = {
  shareClasses: text('equity:constitution.classes', 'Share classes'),
  transferRestrictions: text('equity:constitution.transfers', 'Limits to transfers'),
  preemptionRights: text('equity:constitution.preemption', 'Right to buy first'),
  dragAlongRights: text('equity:constitution.drag', 'Duty to sell along'),
  tagAlongRights: text('equity:constitution.tag', 'Right to sell along'),
  boardApprovals: text('equity:constitution.board', 'What the board approves'),
  esopProvisions: text('equity:constitution.options', 'Options for the team'),
  shareIssuanceAuthority: text('equity:constitution.issuance', 'Who may issue shares'),
  recommendations: text('equity:constitution.advice', 'What to look at'),
}
const keys = Object.keys(names) as (keyof Analysis)[]

/** Whatever form the answer has, as lines that people read. */
function linesOf(value: unknown): string[] {
  if (Array.isArray(value)) return value.flatMap(linesOf)
  if (typeof value === 'object' && value !== null) {
    return Object.entries(value).flatMap(([name, one]) => {
      const said = linesOf(one).join(', ')
      return said ? `${name.replaceAll(/([a-z])([A-Z])|_/g, '$1 $2').toLowerCase()}: ${said}` : []
    })
  }
  if (typeof value === 'boolean' || typeof value === 'number') return [String(value)]
  return typeof value === 'string' && value ? [value] : []
}

/** The company's constitution, which is read before a paper is written. */
export function Constitution({ text: written, jurisdiction, onChange }: Props) {
  const { t } = useTranslation('equity')
  const { count } = useShareFormat()
  const chooser = useRef<HTMLInputElement>(null)
  const tellFailure = useAiFailure()
  const open = useMutation({
    mutationFn: async (file: File) =>
      isPaper(file) ? textOf((await readPaperWords(file)).html) : decodeText(await file.arrayBuffer()),
    onSuccess: onChange,
    meta: { failureTitle: t('constitution.unreadable', 'This file could not be read') },
  })
  const analyze = useMutation({
    mutationFn: () => analyzeConstitution(written, jurisdiction),
    onSuccess: () =>
      showToast({ title: t('i18n.constitutionAnalyzedSuccessfully', 'Constitution analyzed successfully') }),
    onError: (error) => tellFailure(error, t('constitution.failed', 'Failed to analyze constitution')),
    meta: { tellsFailure: true },
  })
  const start = () => {
    if (written.trim()) return analyze.mutateAsync().catch(() => undefined)
    showToast({
      kind: 'error',
      title: t('i18n.pleasePasteOrUploadConstitutionText', 'Please paste or upload constitution text first'),
    })
  }
  const found = keys.flatMap((key) => {
    const lines = linesOf(analyze.data?.[key])
    return lines.length > 0 ? { key, lines } : []
  })
  return (
    <div className="grid gap-2">
      <Textarea
        rows={3}
        label={t('constitution.title', 'Constitution')}
        placeholder={t('constitution.paste', 'Paste its text, or open the file')}
        value={written}
        onChange={onChange}
        help={
          written.length > constitutionPart
            ? t('constitution.part', 'The first {{read}} of {{all}} characters are read', {
                read: count(constitutionPart),
                all: count(written.length),
              })
            : written.trim()
              ? t('constitution.whole', 'All of it is read')
              : undefined
        }
      />
      <div className="flex flex-wrap gap-2">
        <Button size="sm" icon={FileUp} loading={open.isPending} onClick={() => chooser.current?.click()}>
          {t('constitution.file', 'Open a file')}
        </Button>
        <input
          ref={chooser}
          type="file"
          hidden
          accept=".pdf,.docx,.txt"
          aria-label={t('constitution.file', 'Open a file')}
          onChange={({ target }) => {
            const file = target.files?.[0]
            if (file) open.mutate(file)
            target.value = ''
          }}
        />
        <Button size="sm" icon={Sparkles} loading={analyze.isPending} onClick={start}>
          {t('constitution.read', 'See what it says about shares')}
        </Button>
      </div>
      {found.length > 0 && (
        <Accordion
          sections={found.map(({ key, lines }) => ({
            title: t(names[key].key, names[key].english),
            content: lines.map((line, place) => <p key={place}>{line}</p>),
          }))}
        />
      )}
    </div>
  )
}
