import { Image } from 'lucide-react'
import { useTranslation } from 'react-i18next'
import { useInsertPictures } from '~/modules/documents/screen/useInsertPictures'
import { DrawButton } from './DrawButton'
import { LinkButton } from './LinkButton'
import { choosePictures } from './pictureActions'
import { RibbonButton } from './RibbonButton'
import { RibbonGroup } from './RibbonGroup'
import { TableSizePicker } from './TableSizePicker'

/** What comes into the text beside its words. */
export function InsertTab() {
  const { t } = useTranslation('editor')
  const insertPictures = useInsertPictures()
  return (
    <>
      <RibbonGroup label={t('ribbon.section.tables', 'Tables')}>
        <TableSizePicker />
      </RibbonGroup>
      <RibbonGroup label={t('ribbon.section.illustrations', 'Illustrations')}>
        <RibbonButton
          icon={Image}
          label={t('ribbon.pictures', 'Pictures')}
          onClick={() => choosePictures(insertPictures)}
        />
        <DrawButton label={t('ribbon.draw', 'Draw')} />
      </RibbonGroup>
      <RibbonGroup label={t('ribbon.section.links', 'Links')} last>
        <LinkButton />
      </RibbonGroup>
    </>
  )
}
