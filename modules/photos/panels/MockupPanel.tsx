import { FitSection } from '~/modules/photos/fitting/FitSection'
import { ProductSection } from '~/modules/photos/products/ProductSection'
import { ResultsSection } from '~/modules/photos/results/ResultsSection'

/** Designs on things: on those in the photo, and on new ones. */
export const MockupPanel = () => (
  <div className="min-h-0 flex-1 overflow-y-auto lg:border-t">
    <FitSection />
    <ProductSection />
    <ResultsSection />
  </div>
)
