import { bearsCarelessServer } from './careless'

bearsCarelessServer(0)
