"""Trains the network that looks at all signs of a printed formula together, and writes it into the table of weights.

context.py SIGNS OUTPUT SAMPLES...     SAMPLES with their looks (look.py), without their endings
An OUTPUT that has such a network is trained on.
"""
import json, os, sys
import numpy as np, torch
from torch import nn
sys.path.append(os.path.join(os.path.dirname(os.path.abspath(__file__)), '../../strokes/train'))
import together
from attention import Layer, blurred, even, heads, near, pairs, soft
from network import packed, unpack, write
from samples import opened

signs, output, names = int(sys.argv[1]), sys.argv[2], sys.argv[3:]
wide, depth, inner = 160, 4, 320
held = np.arange(600)


class Samples:
    def __init__(self, name):
        self.candidates, self.sizes = opened(name)
        self.looks = np.memmap(name + '.looks', np.uint8, 'r').reshape(-1, signs + 1)
        self.starts = np.concatenate([[0], np.cumsum(self.sizes)[:-1]])

    def batch(self, formulas):
        sizes, starts = self.sizes[formulas], self.starts[formulas]
        real = np.arange(sizes.max()) < sizes[:, None]
        at = np.where(real, starts[:, None] + np.arange(sizes.max()), starts[:, None])
        rows = self.candidates[at]
        look = torch.from_numpy(self.looks[at]).float() / 255
        sign = rows['sign'].astype(np.int64)
        shape = np.stack([np.log(np.clip(rows['size'], 0.1, 9)), rows['baseline'] - (rows['box'][..., 1] + rows['box'][..., 3]) / 2], 2)
        return (look, *(torch.from_numpy(np.ascontiguousarray(part)) for part in
                        (rows['box'], rows['pieces'], rows['stroke'], real, sign, shape.astype(np.float32))))


class Context(nn.Module):
    def __init__(self):
        super().__init__()
        self.enter = nn.Linear(signs + 1 + 10, wide)
        self.between = nn.Linear(12, near)
        self.heed = nn.Linear(near, heads * depth)
        self.layers = nn.ModuleList(Layer(wide, inner) for _ in range(depth))
        self.mean = nn.Linear(wide, signs + 2)
        self.stand = nn.Linear(wide, 2)

    def forward(self, look, box, pieces, stroke, real):
        x = self.enter(torch.cat([look, alone(box, pieces, stroke, real)], 2))
        bias = self.heed(torch.relu(self.between(pairs(box, pieces)))).float()
        bias = bias.permute(0, 3, 1, 2).masked_fill(~real[:, None, None, :], -1e9)
        for i, layer in enumerate(self.layers):
            x = layer(x, bias[:, i * heads:(i + 1) * heads])
        x = even(x)
        return self.mean(x), self.stand(x)


def alone(box, pieces, stroke, real):
    l, t, r, b = box.unbind(2)
    middle, count = (t + b) / 2, real.sum(1, True)
    centre = (middle * real).sum(1, True) / count
    many = (pieces >= 0).sum(2)
    return torch.stack([torch.log(r - l + 0.1) / 2, torch.log(b - t + 0.1) / 2, soft(middle - centre), soft(t - centre), soft(b - centre),
                        many == 1, many == 2, many == 3, many == 4, 5 * stroke], 2)


def train(random):
    samples = [Samples(name) for name in names]
    # Formulas of about the same length together: the shorter ones are filled up.
    orders = [np.argsort(file.sizes[len(held):] + random.random(len(file.sizes) - len(held))) + len(held) for file in samples]
    weights = np.array([float(len(order)) for order in orders])
    net = Context()
    if os.path.exists(output) and 'context' in (table := json.load(open(output))):
        for name, saved in table['context'].items():
            unpack(net.get_submodule(name), saved)

    def guess(look, box, pieces, stroke, real):
        with torch.autocast('cpu', torch.bfloat16):
            mean, stand = net(look, box, pieces, stroke, real)
        return mean.float()[real], stand.float()[real]

    def loss():
        number = random.choice(len(samples), p=weights / weights.sum())
        file, order = samples[number], orders[number]
        first = random.integers(len(order))
        many = int(np.clip(1600 / file.sizes[order[first]], 4, 100))
        look, *inputs, real, sign, shape = file.batch(order[first:first + many])
        mean, stand = guess(blurred(look), *inputs, real)
        sign, shape = sign[real], shape[real]
        is_sign = sign < signs
        each = nn.functional.cross_entropy(mean, sign, reduction='none')
        total = (each * torch.where(sign <= signs, 1.0, 0.3)).sum() / (sign <= signs).sum().clamp(min=1)
        return total + 2 * nn.functional.smooth_l1_loss(stand[is_sign], shape[is_sign], beta=0.02)

    def tell():
        right = among = refused = others = 0
        off = []
        with torch.no_grad():
            for at in range(0, len(held), 20):
                *inputs, real, sign, shape = samples[0].batch(held[at:at + 20])
                mean, stand = guess(*inputs, real)
                sign, shape = sign[real], shape[real]
                is_sign = sign <= signs
                best = mean.argmax(1)
                right += (best == sign)[is_sign].sum().item()
                among += is_sign.sum().item()
                refused += (best > signs)[~is_sign].sum().item()
                others += (~is_sign).sum().item()
                off.append((stand - shape)[sign < signs].abs())
        write(output, {'context': {name: packed(layer) for name, layer in net.named_modules() if isinstance(layer, nn.Linear)}})
        size, baseline = torch.cat(off).mean(0).tolist()
        return f'signs right {100 * right / among:.2f}, others refused {100 * refused / others:.2f}, size off {size:.3f}, baseline {baseline:.3f}'

    together.learn(net, loss, tell, 2e-3)


if __name__ == '__main__':
    together.start(train)
