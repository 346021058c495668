import { newsletterOf } from '~/modules/newsletters/content/newsletter'
import { OpenedNewsletter } from '~/modules/newsletters/screen/OpenedNewsletter'
import { EmbeddedBuilt } from '~/modules/create/services/builder/EmbeddedBuilt'

export const EmbeddedNewsletter = () => (
  <EmbeddedBuilt kind="newsletter" contentOf={newsletterOf}>
    {(opened) => <OpenedNewsletter {...opened} />}
  </EmbeddedBuilt>
)
