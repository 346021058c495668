import { ArrowLeft } from 'lucide-react'
import { IconButton } from '~/shared/ui/IconButton'

/** One step back where list, conversation and thread are pages: on phones, and in the simple chat. */
export const BackButton = ({ label, onClick }: { label: string; onClick: () => void }) => (
  <span className="-ms-1.5">
    <IconButton icon={ArrowLeft} label={label} onClick={onClick} />
  </span>
)
