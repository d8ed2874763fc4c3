import type { State } from '@/core/screen/states'

export const routes: State[] = [
  { name: 'reports', path: '/app/reports', authenticate: true, page: null },
  {
    name: 'reports.main',
    path: '/app/reports/main',
    query: { reportType: null },
    title: 'Reportes',
    authenticate: true,
    permission: 'reports_dinamicos',
    page: () => import('./pivot/ReportsMain.vue'),
  },
  {
    name: 'reports.control-board',
    path: '/app/reports/control-board',
    authenticate: true,
    permission: 'reports_estadotaller',
    page: () => import('./status/ReportsControlBoard.vue'),
  },
  {
    name: 'reports.sales-comissions',
    path: '/app/reports/sales-comissions',
    authenticate: true,
    permission: 'reports_comisionesventa',
    page: () => import('./ReportsSalesComissions.vue'),
  },
  {
    name: 'reports.sales-results',
    path: '/app/reports/sales-results',
    authenticate: true,
    permission: 'reports_estadoresultados',
    page: () => import('./ReportsSalesResults.vue'),
  },
  {
    name: 'reports.sales',
    path: '/app/reports/sales',
    authenticate: true,
    permission: 'sales_report',
    page: () => import('./sales/ReportsSales.vue'),
  },
]
