import { credited, type Past } from '../city/past.ts'
import { billPaid } from './bills.ts'

/** Money that members have put into their balance, and points that they have earned. */
export const past: Past[] = [
  billPaid(3, 30401, 1001, 3, 60),
  billPaid(12, 30402, 1001, 1, 32),
  billPaid(5, 30403, 1004, 11, 45),
  credited(5, 1001, 10, '拼车费退回'),
  credited(2, 1001, -10, '转赠：读书会的茶点'),
  credited(1.9, 1003, 2, '林夏转赠：读书会的茶点'),
  credited(1.5, 1011, 2, '林夏转赠：读书会的茶点'),

  credited(95, 1001, 500, '余额充值'),
  credited(95, 1001, 50, '充值赠送'),
  credited(62, 1001, 500, '新会员礼包', 'points'),
  credited(41, 1001, 100, '余额充值'),
  credited(41, 1001, 5, '充值赠送'),
  credited(10, 1001, 75, '余额充值'),
  credited(12, 1001, 860, '邻里节答谢', 'points'),
  credited(8, 1001, 25, '满意度调查答谢', 'vouchers'),
  credited(80, 1004, 500, '余额充值'),
  credited(30, 1004, 640, '邻里节答谢', 'points'),
  credited(66, 1013, 300, '余额充值'),
  credited(20, 1013, 1250, '老会员答谢', 'points'),
  credited(50, 1011, 200, '余额充值'),
  credited(44, 1006, 100, '余额充值'),
  credited(38, 1009, 100, '余额充值'),
  credited(25, 1003, 200, '余额充值'),
]
