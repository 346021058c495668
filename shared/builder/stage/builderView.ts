import type { PreviewDevice } from '~/shared/ui/DeviceToolbar'
import { createObservable, type Observable } from '~/shared/editor/observable'

/** How the page on the stage is looked at. */
export type BuilderView = {
  device: Observable<PreviewDevice>
  /** In percent; nothing while the whole width of the page is shown, however much room there is. */
  zoom: Observable<number | undefined>
  /** What that comes to. */
  shownZoom: Observable<number>
  /** The part whose settings somebody was led to. */
  asked: Observable<string | undefined>
}

export const createBuilderView = (): BuilderView => ({
  device: createObservable<PreviewDevice>(innerWidth < 768 ? 'mobile' : 'desktop'),
  zoom: createObservable<number | undefined>(undefined),
  shownZoom: createObservable(100),
  asked: createObservable<string | undefined>(undefined),
})

export const zoomBounds = { least: 10, most: 400, step: 10 }

/** Up to which width the styles of a device hold. */
export const deviceMedia: Record<PreviewDevice, string> = {
  desktop: '',
  tablet: '(max-width: 991px)',
  mobile: '(max-width: 479px)',
}
