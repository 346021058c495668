import { FilePenLine, Plus } from 'lucide-react'
import { Button } from './Button'
import { EmptyState } from './EmptyState'
import { ErrorState } from './ErrorState'
import { Problem } from './Problem'
import { Progress } from './Progress'
import { Skeleton } from './Skeleton'

const sizes = ['page', 'panel', 'inline'] as const
const nothing = () => {}

export default function StatesExamples() {
  return (
    <div className="grid gap-4">
      <div className="flex items-center gap-4">
        <Progress label="Exporting" value={0.42} />
        <Progress label="Exporting" value={0.42} variant="ring" />
        <Progress label="Importing" variant="ring" size={24} />
      </div>
      <Progress label="Importing" />
      <Problem>Choose at least one page</Problem>
      {sizes.map((size) => (
        <Skeleton key={size} size={size} rows={3} />
      ))}
      {sizes.map((size) => (
        <EmptyState
          key={size}
          size={size}
          icon={FilePenLine}
          title="No proposals yet"
          text="Send a price and terms that the customer can accept online"
          actions={
            <Button variant="primary" size={size === 'page' ? 'md' : 'sm'} icon={Plus}>
              New proposal
            </Button>
          }
        />
      ))}
      {sizes.map((size) => (
        <ErrorState
          key={size}
          size={size}
          title="Invoices could not be loaded"
          text="The connection was lost. Your changes are kept and will be sent later."
          onRetry={nothing}
        />
      ))}
    </div>
  )
}
