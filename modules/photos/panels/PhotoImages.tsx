import { ImagesPanel } from '~/modules/files/services/ImagesPanel'
import { pictureTypes } from '~/modules/photos/pixels/readPicture'
import { usePhotoEditor } from '~/modules/photos/screen/photoEditor'
import { useTakeFiles } from '~/modules/photos/stage/PhotoStage'
import { PhotoAdapter } from './PhotoAdapter'

export function PhotoImages() {
  const { photo } = usePhotoEditor()
  const takeFiles = useTakeFiles()
  return (
    <PhotoAdapter>
      <ImagesPanel accept={pictureTypes} workspaceId={photo.workspaceId} onFiles={(files) => void takeFiles(files)} />
    </PhotoAdapter>
  )
}
