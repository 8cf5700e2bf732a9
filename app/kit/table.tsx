import { Table as KitTable } from 'antd';
import type { ReactNode } from 'react';

export interface Column<Row> {
  key: string;
  title: ReactNode;
  show: (row: Row) => ReactNode;
  width?: number | string;
  align?: 'left' | 'center' | 'right';
}

interface Props<Row> {
  rows: Row[];
  columns: Column<Row>[];
  keyOf: (row: Row) => string;
  loading?: boolean;
  onRowClick?: (row: Row) => void;
}

export const Table = <Row extends object>({ rows, columns, keyOf, loading, onRowClick }: Props<Row>) => (
  <KitTable<Row>
    dataSource={rows}
    columns={columns.map(({ show, ...column }) => ({ ...column, render: (_, row) => show(row) }))}
    rowKey={keyOf}
    loading={loading}
    pagination={false}
    size="small"
    onRow={onRowClick && ((row) => ({ onClick: () => onRowClick(row) }))}
  />
);
