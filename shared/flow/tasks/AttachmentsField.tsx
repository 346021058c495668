import { Paperclip } from 'lucide-react'
import { Button } from '~/shared/ui/Button'
import { Problem } from '~/shared/ui/Problem'
import { ChosenAttachments } from './Attachments'
import type { useAttachments } from './useAttachments'

type Props = { label: string; attachments: ReturnType<typeof useAttachments> }

/** Files that go along with a form. */
export function AttachmentsField({ label, attachments }: Props) {
  const { files, problem, isUploading, attach, remove } = attachments
  return (
    <div className="grid gap-1 sm:col-span-2">
      <ChosenAttachments files={files} onRemove={remove} />
      {problem && <Problem size="sm">{problem}</Problem>}
      <div>
        <Button icon={Paperclip} loading={isUploading} onClick={attach}>
          {label}
        </Button>
      </div>
    </div>
  )
}
