"""Trains the network that looks at all signs of a formula together, and writes it into the table of weights.

context.py MEANINGS OUTPUT SAMPLES...     SAMPLES as look.py writes them, without their endings
An OUTPUT that has such a network is trained on.
"""
import json, os, sys
import numpy as np, torch
from torch import nn
import together
from attention import Layer, blurred, even, heads, near, pairs, soft
from network import packed, unpack, write

meanings, output, names = int(sys.argv[1]), sys.argv[2], sys.argv[3:]
looks, places, wide, depth, inner = 128, 5, 128, 4, 256
held = np.arange(1000)
record = np.dtype([('look', 'u1', looks), ('box', '<f4', 4), ('members', '<f4', 4), ('meaning', '<f4'), ('place', '<f4')])


class Samples:
    def __init__(self, name):
        self.groups = np.memmap(name + '.groups', record, 'r')
        self.sizes = np.fromfile(name + '.sizes', '<u2').astype(np.int64)
        self.starts = np.concatenate([[0], np.cumsum(self.sizes)[:-1]])

    def batch(self, formulas):
        sizes, starts = self.sizes[formulas], self.starts[formulas]
        real = np.arange(sizes.max()) < sizes[:, None]
        rows = self.groups[np.where(real, starts[:, None] + np.arange(sizes.max()), starts[:, None])]
        look, box, members, meaning, place = (torch.from_numpy(np.ascontiguousarray(rows[name])) for name in record.names)
        return look.float() / 255, box, members, torch.from_numpy(real), meaning.long(), place.long()


class Context(nn.Module):
    def __init__(self):
        super().__init__()
        self.enter = nn.Linear(looks + 9, wide)
        self.between = nn.Linear(12, near)
        self.heed = nn.Linear(near, heads * depth)
        self.layers = nn.ModuleList(Layer(wide, inner) for _ in range(depth))
        self.mean = nn.Linear(wide, meanings + 1)
        self.stand = nn.Linear(wide, places)

    def forward(self, look, box, members, real):
        x = self.enter(torch.cat([look, alone(box, members, real)], 2))
        bias = self.heed(torch.relu(self.between(pairs(box, members)))).float()
        bias = bias.permute(0, 3, 1, 2).masked_fill(~real[:, None, None, :], -1e9)
        for i, layer in enumerate(self.layers):
            x = layer(x, bias[:, i * heads:(i + 1) * heads])
        x = even(x)
        return self.mean(x), self.stand(x)


def alone(box, members, real):
    l, t, r, b = box.unbind(2)
    middle, count = (t + b) / 2, real.sum(1, True)
    centre = (middle * real).sum(1, True) / count
    many = (members >= 0).sum(2)
    return torch.stack([torch.log(r - l + 0.1) / 2, torch.log(b - t + 0.1) / 2, soft(middle - centre), soft(t - centre), soft(b - centre),
                        many == 1, many == 2, many == 3, many == 4], 2)


def train(random):
    samples = [Samples(name) for name in names]
    # Formulas of about the same length together: the shorter ones are filled up.
    orders = [np.argsort(file.sizes[len(held):] + random.random(len(file.sizes) - len(held))) + len(held) for file in samples]
    net = Context()
    if os.path.exists(output) and 'context' in (table := json.load(open(output))):
        for name, saved in table['context'].items():
            unpack(net.get_submodule(name), saved)

    def guess(look, box, members, real):
        with torch.autocast('cpu', torch.bfloat16):
            mean, stand = net(look, box, members, real)
        return mean.float()[real], stand.float()[real]

    def loss():
        number = random.integers(len(samples))
        file, order = samples[number], orders[number]
        first = random.integers(len(order))
        many = int(np.clip(2000 / file.sizes[order[first]], 8, 200))
        look, box, members, real, meaning, place = file.batch(order[first:first + many])
        mean, stand = guess(blurred(look), box, members, real)
        return nn.functional.cross_entropy(mean, meaning[real]) + 0.3 * nn.functional.cross_entropy(stand, place[real])

    def tell():
        right = signs = placed = 0
        with torch.no_grad():
            for at in range(0, len(held), 50):
                look, box, members, real, meaning, place = samples[0].batch(held[at:at + 50])
                mean, stand = guess(look, box, members, real)
                sign = meaning[real] < meanings
                right += (mean.argmax(1) == meaning[real])[sign].sum().item()
                placed += (stand.argmax(1) == place[real])[sign].sum().item()
                signs += sign.sum().item()
        write(output, {'context': {name: packed(layer) for name, layer in net.named_modules() if isinstance(layer, nn.Linear)}})
        return f'signs right {100 * right / signs:.2f}, placed {100 * placed / signs:.2f}'

    together.learn(net, loss, tell, 2e-3)


if __name__ == '__main__':
    together.start(train)
