/** Staff roles by the server's `ismain`. */
export const roles: Record<string, string | undefined> = { 1: '店长', 2: '核销员', 3: '管理员', 4: '业务员' }
export const assignableRoles = [2, 3]
