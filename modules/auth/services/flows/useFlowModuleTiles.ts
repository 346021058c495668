import { useActiveFlow } from './FlowProvider'
import { tilesOfFlow } from './moduleTiles'

/** The tiles that the flow of this page wants; undefined leaves them to the screen. */
export const useFlowModuleTiles = () => tilesOfFlow(useActiveFlow().flow)
