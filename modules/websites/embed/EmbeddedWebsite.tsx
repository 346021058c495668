import { OpenedWebsite } from '~/modules/websites/screen/OpenedWebsite'
import { websiteOf } from '~/modules/websites/screen/storedWebsite'
import { EmbeddedBuilt } from '~/modules/websites/services/EmbeddedBuilt'

export const EmbeddedWebsite = () => (
  <EmbeddedBuilt kind="website" contentOf={websiteOf}>
    {(opened) => <OpenedWebsite {...opened} />}
  </EmbeddedBuilt>
)
