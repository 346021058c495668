import { adsApi } from './ads/adsApi'

export default adsApi('meta')
