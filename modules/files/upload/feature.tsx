/*
 * Registers the upload dock as a listener, imported on demand.
 */
import { feature } from '~/shared/nav/feature'

export default feature({
  parts: [{ place: 'listener', order: 60, part: () => import('./UploadDock').then((file) => file.UploadDock) }],
})
