import { AdjustPanel } from '~/modules/photos/adjust/AdjustPanel'
import { CropFields } from '~/modules/photos/crop/CropFields'
import { LayerProperties } from '~/modules/photos/inspector/LayerProperties'

const scroller = 'min-h-0 flex-1 overflow-y-auto'

export const AdjustSheet = () => (
  <div className={scroller}>
    <AdjustPanel />
  </div>
)

export const PropertiesSheet = () => (
  <div className={scroller}>
    <LayerProperties />
  </div>
)

export const CropSheet = () => <CropFields isStacked />
