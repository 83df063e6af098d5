import { bearsCarelessServer } from './careless'

bearsCarelessServer(2)
