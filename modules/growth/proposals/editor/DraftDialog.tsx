import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Dialog } from '~/shared/ui/Dialog'
import { RadioGroup } from '~/shared/ui/RadioGroup'
import { Textarea } from '~/shared/ui/Textarea'
import type { useDocumentAi } from './useDocumentAi'

type Props = { ai: ReturnType<typeof useDocumentAi>; onClose: () => void }

/** Has the whole document written, or what is there made better. */
export function DraftDialog({ ai, onClose }: Props) {
  const { t } = useTranslation('proposals')
  const [mode, setMode] = useState<'draft' | 'enhance'>('draft')
  const [instruction, setInstruction] = useState('')
  return (
    <Dialog
      title={t('draftWithAi', 'Draft with AI')}
      action={{
        label: mode === 'draft' ? t('draft', 'Draft') : t('improve', 'Improve'),
        loading: ai.draft.isPending,
        onClick: () => ai.draft.mutate({ mode, instruction }, { onSuccess: onClose }),
      }}
      onClose={onClose}
    >
      <div className="grid gap-4">
        <RadioGroup
          label={t('aiWhat', 'What it should do')}
          options={[
            {
              value: 'draft',
              label: t('aiDraft', 'Write the document from scratch'),
              note: t('aiDraftNote', 'From the customer, the items and the notes'),
            },
            {
              value: 'enhance',
              label: t('aiEnhance', 'Improve what is there'),
              note: t('aiEnhanceNote', 'Keeps the order and the look'),
            },
          ]}
          value={mode}
          onChange={setMode}
        />
        <Textarea
          label={t('aiInstruction', 'What matters')}
          placeholder={t('aiInstructionExample', 'The opening is in September. They care about lead times')}
          value={instruction}
          onChange={setInstruction}
        />
      </div>
    </Dialog>
  )
}
