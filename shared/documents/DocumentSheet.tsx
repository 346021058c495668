import { ZoomIn, ZoomOut } from 'lucide-react'
import { useState, type ComponentProps } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Dialog } from '~/shared/ui/Dialog'
import { IconButton } from '~/shared/ui/IconButton'
import { QueryView } from '~/shared/ui/QueryView'
import { DocumentPreview } from './DocumentPreview'

type Props = {
  title: string
  /** Missing while it is read. */
  markup: string | undefined
  /** Where the document comes from, so that a failure can be told. */
  query?: ComponentProps<typeof QueryView>['query']
  isLandscape?: boolean
  onPrint?: () => void
  onClose: () => void
}

const [farthest, nearest] = [1, 3]

/** A whole document to look at, with zoom for small screens. */
export function DocumentSheet({ title, markup, query, isLandscape, onPrint, onClose }: Props) {
  const { t } = useTranslation('sales')
  const [zoom, setZoom] = useState(farthest)
  return (
    <Dialog
      size="lg"
      title={title}
      action={onPrint && { label: t('print.action', 'Print'), onClick: onPrint }}
      footer={
        <span className="flex gap-1">
          <IconButton
            icon={ZoomOut}
            label={t('zoomOut', 'Zoom out')}
            disabled={zoom <= farthest}
            onClick={() => setZoom(zoom - 0.5)}
          />
          <IconButton
            icon={ZoomIn}
            label={t('zoomIn', 'Zoom in')}
            disabled={zoom >= nearest}
            onClick={() => setZoom(zoom + 0.5)}
          />
        </span>
      }
      onClose={onClose}
    >
      {markup === undefined ? (
        query && <QueryView query={query}>{() => null}</QueryView>
      ) : (
        <DocumentPreview
          title={t('documentPreview', 'Document preview')}
          markup={markup}
          isLandscape={isLandscape}
          zoom={zoom}
          className="rounded-md border"
        />
      )}
    </Dialog>
  )
}
