import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Sheet } from '~/shared/ui/Sheet'
import { KeyResultDetails } from './KeyResultDetails'

/** A key result beside the page that one is on. */
export function KeyResultSheet({ id, onClose }: { id: string; onClose: () => void }) {
  const { t } = useTranslation('work')
  return (
    <Sheet title={t('okrs.keyResult', 'Key result')} isModal={false} onClose={onClose}>
      <div key={id} className="p-4">
        <KeyResultDetails id={id} />
      </div>
    </Sheet>
  )
}
