import { bearsCarelessServer } from './careless'

bearsCarelessServer(5)
