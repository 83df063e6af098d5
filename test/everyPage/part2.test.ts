import { bearsCarelessServer } from './careless'

bearsCarelessServer(1)
