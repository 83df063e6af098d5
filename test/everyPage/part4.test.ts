import { bearsCarelessServer } from './careless'

bearsCarelessServer(3)
