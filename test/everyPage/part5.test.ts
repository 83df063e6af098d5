import { bearsCarelessServer } from './careless'

bearsCarelessServer(4)
